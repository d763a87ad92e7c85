using System.Text.Json;
using Veyra.Protocol;

namespace Veyra.Play.Start;

/// <summary>
/// Asks the store regularly whether the player may play, given his age and registered name. The answer can change at any time.
/// </summary>
static class AgeCheck
{
    /// <summary>Seconds between two requests to the store.</summary>
    const double Pause = 30;

    /// <summary>Result codes of the store.</summary>
    enum StartUpResult
    {
        LoginSuccess = 500, Exited = 1000, SwitchAccount = 1001, PeriodRestrict = 1030, DurationLimit = 1050, AgeLimit = 1100,
        InvalidClientOrNetworkError = 1200, RealNameStop = 9002,
    }

    sealed record Verdict(int code);

    /// <summary>Asks the store again and again until this login ends.</summary>
    internal static async Task Watch()
    {
        var last = 0;
        for (var login = NetManager.proof; login != null && login == NetManager.proof; await Frame.DelayUnscaled(Pause))
        {
            var (status, answer) = await LogUploader.Ask("/store/compliance", []);
            // If the store doesn't answer, ask again after the pause.
            if (status != System.Net.HttpStatusCode.OK || login != NetManager.proof)
                continue;
            if (!TryRead(answer, out var code))
                continue;
            if (code != last)
                MLog.Info?.Log(LogModule.Login + $"Result of the store's age check: {last = code}");
            if (ReasonOf((StartUpResult)code) is { } reason)
                await End(reason);
        }
    }

    /// <summary>Reads the store's result code. Returns false for other texts, such as the login page of a public network.</summary>
    static bool TryRead(string answer, out int code)
    {
        code = 0;
        try
        {
            code = JsonSerializer.Deserialize<Verdict>(answer)?.code ?? 0;
            return true;
        }
        catch (JsonException fault)
        {
            MLog.Warning?.Log(LogModule.Login + "The answer to the age check can't be read: " + fault.Message);
            return false;
        }
    }

    /// <summary>Returns the event that ends the game at the title screen; null if the player may go on.</summary>
    static Event? ReasonOf(StartUpResult verdict) => verdict switch
    {
        StartUpResult.Exited => StartEvents.IdentityInvalid,
        StartUpResult.SwitchAccount or StartUpResult.RealNameStop => ConnectionEvents.LogoutSuccess,
        StartUpResult.AgeLimit => StartEvents.ComplianceStatus,
        StartUpResult.InvalidClientOrNetworkError => StartEvents.NetworkException,
        _ => null,
    };

    /// <summary>Takes the player back to the title screen, and sends the event as soon as that screen can show the reason.</summary>
    static async Task End(Event reason)
    {
        LoginManager.ReturnToWaitingLogin();
        while (!UIManager.TryGetPanel<SplashScreenPanel>(PanelEnum.SplashScreen, out _))
            await Frame.Next();
        EventManager.SendEvent(reason);
    }
}
