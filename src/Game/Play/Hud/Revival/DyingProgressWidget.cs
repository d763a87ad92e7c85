using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Hud;

/// <summary>Shows the dying player how much time is left for help, with a button to give up.</summary>
public sealed class DyingProgressWidget : UIWidget<DyingProgressWidgetView>
{
    readonly Question question = new(isStanding: true);

    /// <summary>Returns the time that is left as a fraction of the longest possible time.</summary>
    internal static float TimeLeft(PersonRevivalData revival)
    {
        var left = ((long)revival.DeadStamp - DayTimeManager.GetServerTimeStamp()) / 1000f;
        return Math.Clamp(left / (ConfigLoader.ClientSetting?.dyingCountdownTime ?? 1), 0, 1);
    }

    public void Refresh(bool isShow)
    {
        if (isShow != question.IsOpen)
            Ask(isShow);
        if (isShow && DataManager.Player?.RevivalData is { } revival)
            View.dyingProgressBar.SetValue(TimeLeft(revival));
    }

    protected override Task OnCreate()
    {
        View.declineButton.SetClickInterval(1);
        View.declineButton.onClick += OnDeclineButtonClick;
        RootElement!.IsShown = false;
        return Task.CompletedTask;
    }

    protected override void OnClear() => question.End();

    void Ask(bool isNow)
    {
        RootElement!.IsShown = isNow;
        if (!isNow)
        {
            question.End();
            return;
        }
        question.Ask(null, OnDeclineButtonClick, ShowKey);
        question.IsAnswered = true;
        ShowKey();
    }

    void ShowKey() => View.keyLabel.IsShown = question.HasKeys;

    static void OnDeclineButtonClick() => NetCmd.GiveUpRevival(new RevivalReq { Entity = DataManager.PlayerEntityId });
}
