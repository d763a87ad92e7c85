using Veyra.Protocol;

namespace Veyra.Play.Hud;

/// <summary>Shows the progress of reviving another player or being revived.</summary>
public sealed class ReviveBtnWidget : UIWidget<ReviveBtnWidgetView>
{
    enum Mode { None, Reviving, BeingRevived }

    readonly Question question = new(isStanding: true);

    /// <summary>Server time in milliseconds at which the present mode began.</summary>
    long startTime;
    Mode showType;
    int shownTenths;

    static ulong RevivalNetId => PlayerManager.Controller?.GetComp<GlobalDataComp>()?.RevivalNetId ?? 0;

    public void RefreshRevivaling(bool isShow) => Refresh(Mode.Reviving, isShow);

    public void RefreshBeRevival(bool isShow) => Refresh(Mode.BeingRevived, isShow);

    protected override Task OnCreate()
    {
        View.cancelButton.SetClickInterval(1);
        View.cancelButton.onClick += OnCancelButtonClick;
        RootElement!.IsShown = false;
        return Task.CompletedTask;
    }

    protected override void OnClear() => question.End();

    void ShowKey() => View.keyLabel.IsShown = question.HasKeys;

    /// <summary>Shows or hides a mode. Called every frame. Hiding a mode that isn't shown has no effect.</summary>
    void Refresh(Mode mode, bool isShow)
    {
        if (isShow && showType != mode)
            Begin(mode);
        else if (!isShow && showType == mode)
        {
            showType = Mode.None;
            RootElement!.IsShown = false;
            question.End();
        }
        if (isShow)
            ShowProgress();
    }

    void Begin(Mode mode)
    {
        showType = mode;
        startTime = DayTimeManager.GetServerTimeStamp();
        shownTenths = -1;
        View.cancelButton.IsShown = mode == Mode.Reviving;
        question.End();
        if (mode == Mode.Reviving)
        {
            question.Ask(null, OnCancelButtonClick, ShowKey);
            question.IsAnswered = true;
            ShowKey();
        }
        View.reviveStatusLabelPro.value = mode == Mode.BeingRevived ? "#被救援中" : "#救援中";
        RootElement!.IsShown = true;
    }

    /// <summary>Shows the time that has passed between the start and the end of the revival.</summary>
    void ShowProgress()
    {
        if (DataManager.Player?.RevivalData is not { } revival)
            return;
        var whole = (long)revival.EndStamp - startTime;
        var passed = DayTimeManager.GetServerTimeStamp() - startTime;
        View.fireIndicatorArcProgress.value = whole <= 0 ? 1 : Math.Clamp((float)passed / whole, 0, 1);
        var tenths = (int)(Math.Clamp(passed, 0, Math.Max(whole, 0)) / 100);
        if (tenths != shownTenths)
            View.countDownLabel.text = $"{(shownTenths = tenths) / 10f:F1}";
    }

    static void OnCancelButtonClick() => NetCmd.StopRevivalOther(new RevivalReq { Entity = RevivalNetId });
}
