using System.Text.Json;
using Veyra.Protocol;

namespace Veyra.Play.Start;

/// Whether the store lets this player play, by his age and his name. It may change its mind at any time.
static class AgeCheck
{
    const double Pause = 30;

    /// The store's words for its verdicts.
    enum StartUpResult
    {
        LoginSuccess = 500, Exited = 1000, SwitchAccount = 1001, PeriodRestrict = 1030, DurationLimit = 1050, AgeLimit = 1100,
        InvalidClientOrNetworkError = 1200, RealNameStop = 9002,
    }

    sealed record Verdict(int code);

    /// For as long as this login lasts.
    internal static async Task Watch()
    {
        for (var login = NetManager.proof; login != null && login == NetManager.proof; await Frame.DelayUnscaled(Pause))
        {
            var (status, answer) = await LogUploader.Ask("/store/compliance", []);
            // Who asks in vain asks again.
            if (status != System.Net.HttpStatusCode.OK || login != NetManager.proof)
                continue;
            var code = JsonSerializer.Deserialize<Verdict>(answer)?.code ?? 0;
            MLog.Info?.Log(LogModule.Login + $"The store's verdict: {code}");
            if (ReasonOf((StartUpResult)code) is { } reason)
                await End(reason);
        }
    }

    /// What the title hears of it. Null when he may go on playing.
    static Event? ReasonOf(StartUpResult verdict) => verdict switch
    {
        StartUpResult.Exited => StartEvents.IdentityInvalid,
        StartUpResult.SwitchAccount or StartUpResult.RealNameStop => ConnectionEvents.LogoutSuccess,
        StartUpResult.AgeLimit => StartEvents.ComplianceStatus,
        StartUpResult.InvalidClientOrNetworkError => StartEvents.NetworkException,
        _ => null,
    };

    /// He reads why at the title.
    static async Task End(Event reason)
    {
        LoginManager.ReturnToWaitingLogin();
        while (!UIManager.TryGetPanel<SplashScreenPanel>(PanelEnum.SplashScreen, out _))
            await Frame.Next();
        EventManager.SendEvent(reason);
    }
}
