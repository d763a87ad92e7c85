using Veyra.Config;

namespace Veyra.Play.Phone;

/// <summary>The phone's home screen with its apps.</summary>
public sealed class PhoneDesktopPanel : UIPanel<PhoneDesktopView>
{
    readonly List<DesktopAppWidget> apps = [];
    readonly PhoneClock clock = new();
    PhoneDesktopPageWidget? page;

    /// <summary>The app that had the focus when it was opened. It has it again after the player returns.</summary>
    DesktopAppWidget? left;

    public override bool GoBack()
    {
        MuiPhoneTool.TryClosePhone().Forget();
        return true;
    }

    protected override async Task OnOpen()
    {
        ShowTime();
        page = await UIManager.CreateWidget<PhoneDesktopPageWidget>();
        if (page?.RootElement is not { } root || !HasView)
            return;
        View.desktupPageGroup.Add(root);
        await UIManager.PreloadWidget<DesktopAppWidget>();
        foreach (var row in ConfigLoader.PhoneAppsMap.Values)
            if (HasView && row.display && DesktopAppWidget.Has(row.panelName) && UIManager.CreateWidgetSync<DesktopAppWidget>() is { } app)
            {
                app.SetAppInfo(row);
                page.AddApp(app);
                apps.Add(app);
            }
    }

    protected override Task OnShow()
    {
        OnRecover();
        return Task.CompletedTask;
    }

    /// <summary>Hides the home screen while an app is open, because apps have a transparent background.</summary>
    protected override void OnFreeze()
    {
        left = apps.Find(static app => app.HasFocus);
        RootElement!.IsShown = false;
    }

    protected override void OnRecover()
    {
        RootElement!.IsShown = true;
        EventManager.SendEvent(PhoneEvents.PhoneShowCloseButton);
        if (Define.platformType != EPlatformType.Mobile && apps.Count > 0)
            (left ?? apps[0]).Mark();
    }

    protected override void OnUpdate(float deltaTime) => ShowTime();

    protected override void OnClear()
    {
        MuiUtil.ClearWidgets(apps);
        page?.Clear();
    }

    void ShowTime()
    {
        if (clock.Next() is { } time)
            View.welcomeLabel.text = time;
    }
}
