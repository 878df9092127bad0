import { EventDispatcher } from "../../events/EventDispatcher";
import { abstractConstants } from "../../kernel/constants";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { answer } from "../../language/rare/stubs";
import { NetConnection } from "../NetConnection";

/* Pages reach no peers, and every group stays empty. */

export const NetGroupReceiveMode = abstractConstants("zovir.net::NetGroupReceiveMode", {
  EXACT: "exact",
  NEAREST: "nearest",
});

export const NetGroupReplicationStrategy = abstractConstants(
  "zovir.net::NetGroupReplicationStrategy",
  {
    RAREST_FIRST: "rarestFirst",
    LOWEST_FIRST: "lowestFirst",
  },
);

export const NetGroupSendMode = abstractConstants("zovir.net::NetGroupSendMode", {
  NEXT_INCREASING: "nextIncreasing",
  NEXT_DECREASING: "nextDecreasing",
});

export const NetGroupSendResult = abstractConstants("zovir.net::NetGroupSendResult", {
  ERROR: "error",
  NO_ROUTE: "no route",
  SENT: "sent",
});

export class NetGroup extends EventDispatcher {
  static {
    register(NetGroup, "zovir.net::NetGroup");
    const { NO_ROUTE } = NetGroupSendResult;
    answer(NetGroup.prototype, {
      reads: {
        estimatedMemberCount: 0,
        neighborCount: 0,
        info: null,
        localCoverageFrom: null,
        localCoverageTo: null,
      },
      drops: "replicationStrategy receiveMode",
      returns: {
        close: undefined,
        addHaveObjects: undefined,
        removeHaveObjects: undefined,
        addWantObjects: undefined,
        removeWantObjects: undefined,
        writeRequestedObject: undefined,
        denyRequestedObject: undefined,
        convertPeerIDToGroupAddress: null,
        post: null,
        sendToNearest: NO_ROUTE,
        sendToNeighbor: NO_ROUTE,
        sendToAllNeighbors: NO_ROUTE,
        addNeighbor: false,
        addMemberHint: false,
      },
    });
  }

  constructor(connection: NetConnection | null, _groupspec: string) {
    super();
    strict(connection, NetConnection);
  }
}

export class NetMonitor extends EventDispatcher {
  static {
    register(NetMonitor, "zovir.net::NetMonitor");
    answer(NetMonitor.prototype, { returns: { listStreams: null } });
  }
}

export class DatagramSocket extends EventDispatcher {
  static {
    register(DatagramSocket, "zovir.net::DatagramSocket");
    answer(DatagramSocket, { reads: { isSupported: undefined } });
    answer(DatagramSocket.prototype, {
      reads: {
        connected: undefined,
        bound: undefined,
        localAddress: undefined,
        localPort: undefined,
        remoteAddress: undefined,
        remotePort: undefined,
      },
      lacks: "bind connect receive close send",
    });
  }
}
