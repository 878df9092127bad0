export { NetworkInfo } from "../../air/desktop/NetworkInfo";
export { getAliasByClass, getClassByAlias, registerClassAlias } from "../../language/amf/aliases";
export { NetStream } from "../../media/video/NetStream";
export { URLRequestMethod } from "../../services/constants";
export { FileFilter } from "../../services/files/FileFilter";
export { FileReference } from "../../services/files/FileReference";
export { FileReferenceList } from "../../services/files/FileReferenceList";
export { LocalConnection } from "../../services/LocalConnection";
export { NetConnection } from "../../services/NetConnection";
export { navigateToURL } from "../../services/navigateToURL";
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
export { SharedObject } from "../../services/SharedObject";
export { SharedObjectFlushStatus } from "../../services/SharedObjectFlushStatus";
export { sendToURL } from "../../services/sendToURL";
export { SecureSocket } from "../../services/sockets/SecureSocket";
export { ServerSocket } from "../../services/sockets/ServerSocket";
export { Socket } from "../../services/sockets/Socket";
export { XMLSocket } from "../../services/sockets/XMLSocket";
export { URLLoader } from "../../services/URLLoader";
export { URLLoaderDataFormat } from "../../services/URLLoaderDataFormat";
export { URLRequest } from "../../services/URLRequest";
export { URLRequestDefaults } from "../../services/URLRequestDefaults";
export { URLRequestHeader } from "../../services/URLRequestHeader";
export { URLStream } from "../../services/URLStream";
export { URLVariables } from "../../services/URLVariables";
