using Veyra.Framework.Core;
using Veyra.MLogRuntime;

namespace Veyra.NetModule;

/// Notices when the loot run's exit is not settled in time.
public sealed class CheckNetManager : BaseManager<CheckNetManager>
{
    const float LongestWait = 5;

    /// The player has asked to leave. Whoever gets the settlement clears it.
    public static bool IsSendExit;

    float _checkTime;

    protected override void OnUpdate(float deltaTime)
    {
        _checkTime = IsSendExit ? _checkTime + deltaTime : 0;
        if (_checkTime <= LongestWait)
            return;
        _checkTime = 0;
        IsSendExit = false;
        MLog.Error?.Log(LogModule.Net + "CheckNetManager OnUpdate: 撤离接收消息超时");
    }
}
