using Veyra.NetModule;

namespace Veyra.Server.World;

/// How somebody stands with the police and with the others: in passive mode nobody fights with him.
sealed partial class City
{
    static readonly TimeSpan passivePause = TimeSpan.FromMinutes(10);

    /// By role, so that nobody gets round the pause by coming back in.
    readonly Dictionary<ulong, WantedStatusProto> standings = [];

    internal void SetPassive(Citizen citizen, bool isOn)
    {
        lock (door)
        {
            var (standing, now) = (citizen.Standing, clock.GetUtcNow());
            if (standing.PassiveMode == isOn)
                return;
            if (isOn && (standing.WantedLevel > 0 || (long)standing.CdEndTime > now.ToUnixTimeSeconds()))
                throw new RefusedException("当前状态无法开启被动模式 Not now.");
            (standing.PassiveMode, standing.CdEndTime) = (isOn, isOn ? 0 : (ulong)(now + passivePause).ToUnixTimeSeconds());
            citizen.StandingIn = frame + 1;
        }
    }

    WantedStatusProto StandingOf(ulong role)
    {
        if (!standings.TryGetValue(role, out var standing))
            standings.Add(role, standing = new());
        return standing;
    }
}
