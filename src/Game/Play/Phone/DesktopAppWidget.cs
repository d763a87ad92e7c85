using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Phone;

/// Something that the phone can do. Some apps are screens of the phone, others put it away and fill the whole screen.
public sealed class DesktopAppWidget : UIWidget<DesktopAppWidgetView>
{
    static readonly Dictionary<string, PanelEnum> onPhone = new()
    {
        ["Team"] = PanelEnum.PhoneTeam, ["Contact"] = PanelEnum.PhoneContact, ["Mission"] = PanelEnum.PhoneMission,
        ["MyCar"] = PanelEnum.PhoneDailing, ["Music"] = PanelEnum.PhoneMusic, ["Garage"] = PanelEnum.AppMyCarDisplay,
    };

    static readonly Dictionary<string, PanelEnum> beside = new()
    {
        ["Setting"] = PanelEnum.SettingsPopUp, ["Map"] = PanelEnum.Map, ["LockIn"] = PanelEnum.JobHunt, ["Bank"] = PanelEnum.AppBank,
        ["DressUp"] = PanelEnum.OutfitChange, ["LooksChange"] = PanelEnum.LooksChange, ["Mail"] = PanelEnum.Mail,
    };

    string name = "";

    /// Whether the game has what this app opens.
    internal static bool Has(string name) => (onPhone.TryGetValue(name, out var panel) || beside.TryGetValue(name, out panel)) && UIManager.HasPanel(panel);

    public void SetAppInfo(PhoneApps row)
    {
        name = row.panelName;
        RootElement!.AddClass(name);
        View.appNameLabel.text = row.title;
        MuiUtil.ShowPicture(View.appImage, row.icon).Forget();
        OnUpdateMailRedDot(RedDotManager.MailRedDot);
    }

    /// The keys begin here.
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
            await MuiPhoneTool.TryClosePhone();
        }
        if (name == "MyCar")
            (await UIManager.Open<PhoneDailingPanel>())?.SetDailingType(PhoneDailingType.CallCar, 0);
        else
            UIManager.OpenPanel(panel.ToString());
    }

    void OnUpdateMailRedDot(bool isShown) => View.guideDotGroup.Style.Opacity = isShown && name == "Mail" ? 1 : 0;
}
