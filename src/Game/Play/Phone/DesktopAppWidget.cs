/*
 * Shows an app's icon and opens its panel on a click. SetAppInfo stores the app's name, and the
 * two tables map it to a panel and decide whether the phone stays out. EnterApp follows that
 * choice, with special cases for the team and the car. The name also decides whether the mail dot
 * can appear.
 */
using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Phone;

/// <summary>An app on the phone's home screen. Some apps open on the phone; others put the phone away and use the whole screen.</summary>
public sealed class DesktopAppWidget : UIWidget<DesktopAppWidgetView>
{
    static readonly Dictionary<string, PanelEnum> onPhone = new()
    {
        ["Team"] = PanelEnum.PhoneTeam, ["Contact"] = PanelEnum.PhoneContact, ["Mission"] = PanelEnum.PhoneMission,
        ["MyCar"] = PanelEnum.PhoneDailing, ["Music"] = PanelEnum.PhoneMusic, ["Garage"] = PanelEnum.AppMyCarDisplay,
    };

    /// <summary>
    /// A name that is missing from both tables makes EnterApp throw here, so Has should be asked
    /// before an app is shown.
    /// </summary>
    static readonly Dictionary<string, PanelEnum> beside = new()
    {
        ["Setting"] = PanelEnum.SettingsPopUp, ["Map"] = PanelEnum.Map, ["LockIn"] = PanelEnum.JobHunt, ["Bank"] = PanelEnum.AppBank,
        ["DressUp"] = PanelEnum.OutfitChange, ["LooksChange"] = PanelEnum.LooksChange, ["Mail"] = PanelEnum.Mail,
    };

    string name = "";

    internal bool HasFocus => Focus.Current == View.appIconButton;

    /// <summary>Returns whether the panel of an app exists.</summary>
    internal static bool Has(string name) => (onPhone.TryGetValue(name, out var panel) || beside.TryGetValue(name, out panel))
        && UIManager.HasPanel(panel);

    public void SetAppInfo(PhoneApps row)
    {
        name = row.panelName;
        RootElement!.AddClass(name);
        View.appNameLabel.text = row.title;
        MuiUtil.ShowPicture(View.appImage, row.icon).Forget();
        // Must follow the assignment of name, which the dot depends on. Later changes arrive
        // through the event.
        OnUpdateMailRedDot(RedDotManager.MailRedDot);
    }

    /// <summary>Moves the keyboard focus to this app.</summary>
    internal void Mark() => Focus.Set(View.appIconButton);

    protected override Task OnCreate()
    {
        View.appIconButton.onClick = () => EnterApp().Forget();
        Listen(MailEvents.UpdateMailRedDot, OnUpdateMailRedDot);
        return Task.CompletedTask;
    }

    async Task EnterApp()
    {
        if (onPhone.TryGetValue(name, out var panel))
        {
            // Without a team the app is refused before the back button is requested, so the home
            // screen stays as it is.
            if (name == "Team" && !TeamManager.IsInTeam)
            {
                MuiUtil.Refuse("#你还没有队伍");
                return;
            }
            EventManager.SendEvent(PhoneEvents.PhoneShowBackButton);
        }
        else
        {
            panel = beside[name];
            // Waits until the phone is put away, and then opens the panel.
            await MuiPhoneTool.TryClosePhone();
        }
        // The dialing panel has to be told whom to call, so it is opened by type. The id 0 isn't
        // used for CallCar, which looks up the driver itself.
        if (name == "MyCar")
            (await UIManager.Open<PhoneDailingPanel>())?.SetDailingType(PhoneDailingType.CallCar, 0);
        else
            UIManager.OpenPanel(panel.ToString());
    }

    void OnUpdateMailRedDot(bool isShown) => View.guideDotGroup.Style.Opacity = isShown && name == "Mail" ? 1 : 0;
}
