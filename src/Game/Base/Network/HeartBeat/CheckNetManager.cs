using Veyra.Protocol;

namespace Veyra.Base.Network;

/// Notices when the loot run's exit is not settled in time.
public sealed class CheckNetManager : BaseManager<CheckNetManager>
{
    const float LongestWait = 5;

    /// The player has asked to leave. Whoever gets the settlement clears it.
    public static bool IsSendExit;

    float checkTime;

    protected override void OnUpdate(float deltaTime)
    {
        checkTime = IsSendExit ? checkTime + deltaTime : 0;
        if (checkTime <= LongestWait)
            return;
        checkTime = 0;
        IsSendExit = false;
        MLog.Error?.Log(LogModule.Net + "CheckNetManager OnUpdate: 撤离接收消息超时");
    }
}
