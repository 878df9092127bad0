export { NetworkInfo } from "../../air/NetworkInfo";
export { getAliasByClass, getClassByAlias, registerClassAlias } from "../../language/amf/aliases";
export { NetStream } from "../../media/video/NetStream";
export { URLRequestMethod } from "../../services/constants";
export { FileFilter } from "../../services/files/FileFilter";
export { FileReference } from "../../services/files/FileReference";
export { FileReferenceList } from "../../services/files/FileReferenceList";
export { LocalConnection } from "../../services/LocalConnection";
export { NetConnection } from "../../services/NetConnection";
export {
  DynamicPropertyOutput,
  IDynamicPropertyOutput,
  IDynamicPropertyWriter,
} from "../../services/network/dynamicProperties";
export { GroupSpecifier } from "../../services/network/GroupSpecifier";
export {
  DatagramSocket,
  NetGroup,
  NetGroupReceiveMode,
  NetGroupReplicationStrategy,
  NetGroupSendMode,
  NetGroupSendResult,
  NetMonitor,
} from "../../services/network/groups";
export { InterfaceAddress, IPVersion, NetworkInterface } from "../../services/network/interfaces";
export {
  NetStreamAppendBytesAction,
  NetStreamPlayOptions,
  NetStreamPlayTransitions,
} from "../../services/network/NetStreamPlayOptions";
export {
  NetGroupInfo,
  NetStreamInfo,
  NetStreamMulticastInfo,
} from "../../services/network/statistics";
export { ObjectEncoding } from "../../services/ObjectEncoding";
export { Responder } from "../../services/Responder";
export { navigateToURL } from "../../services/requests/navigateToURL";
export { sendToURL } from "../../services/requests/sendToURL";
export { URLLoader } from "../../services/requests/URLLoader";
export { URLLoaderDataFormat } from "../../services/requests/URLLoaderDataFormat";
export { URLRequest } from "../../services/requests/URLRequest";
export { URLRequestDefaults } from "../../services/requests/URLRequestDefaults";
export { URLRequestHeader } from "../../services/requests/URLRequestHeader";
export { URLStream } from "../../services/requests/URLStream";
export { URLVariables } from "../../services/requests/URLVariables";
export { SharedObject } from "../../services/SharedObject";
export { SharedObjectFlushStatus } from "../../services/SharedObjectFlushStatus";
export { SecureSocket } from "../../services/sockets/SecureSocket";
export { ServerSocket } from "../../services/sockets/ServerSocket";
export { Socket } from "../../services/sockets/Socket";
export { XMLSocket } from "../../services/sockets/XMLSocket";
