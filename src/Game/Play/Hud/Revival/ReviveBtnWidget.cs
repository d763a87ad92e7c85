using Engine.Interface;
using Veyra.Protocol;

namespace Veyra.Play.Hud;

/// Helping somebody up, or being helped.
public sealed class ReviveBtnWidget : UIWidget<ReviveBtnWidgetView>
{
    enum Mode { None, Reviving, BeingRevived }

    /// Milliseconds of the server, from when on the present mode is shown.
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
        SetDisplay(RootElement!, false);
        return Task.CompletedTask;
    }

    /// Told in each frame. Who ends another mode than the one that is shown changes nothing.
    void Refresh(Mode mode, bool isShow)
    {
        if (isShow && showType != mode)
            Begin(mode);
        else if (!isShow && showType == mode)
        {
            showType = Mode.None;
            SetDisplay(RootElement!, false);
        }
        if (isShow)
            ShowProgress();
    }

    void Begin(Mode mode)
    {
        showType = mode;
        startTime = DayTimeManager.GetServerTimeStamp();
        shownTenths = -1;
        SetDisplay(View.cancelButton, mode == Mode.Reviving);
        View.reviveStatusLabelPro.value = mode == Mode.BeingRevived ? "#被救援中" : "#救援中";
        SetDisplay(RootElement!, true);
    }

    /// The seconds that have passed, of those between the beginning and the end.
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

    static void SetDisplay(Element element, bool isShown) => element.Style.Display = isShown ? Display.Flex : Display.None;
}
