/*
 * Shows key hints in a row, each in a KeyGuideWidget of its own. Init empties the row and fills it
 * with the set for the given type, and Add appends a single hint. OnCreate loads the widgets'
 * files ahead, because Add creates synchronously and can't wait for them.
 */
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// The keys that work now, in a row along the bottom.
public sealed class HudBottomBarWidget : UIWidget
{
    public enum HudBottomBarTipsType { Default, InGame, Vehciel }

    /// <summary>
    /// The sets below name these rows by index, so a row moved here must be renumbered there.
    /// PanelEnum.None marks a key that needs no panel.
    /// </summary>
    static readonly (string Key, string Tip, PanelEnum Panel)[] all =
    [
        ("Esc", "#手机界面", PanelEnum.PhoneDesktop),
        ("Esc", "#设置界面", PanelEnum.SettingsPopUp),
        ("L-Alt", "#唤起鼠标", PanelEnum.None),
        ("P", "#问题反馈", PanelEnum.Feedback),
        ("B", "#打开背包", PanelEnum.Inventory),
    ];

    /// <summary>
    /// Each set holds one of the two Esc rows, the phone outside and the settings in the game.
    /// </summary>
    static readonly int[] outside = [0, 2, 3], inGame = [1, 2, 3, 4];

    readonly List<KeyGuideWidget> keyGuideWidgets = [];

    public override WidgetEnum Name => WidgetEnum.HudBottomBarWidget;

    public override Type ViewType => typeof(HudBottomBarWidgetView);

    HudBottomBarWidgetView View => (HudBottomBarWidgetView)_baseView!;

    /// Keys of screens that the game doesn't have yet are left out.
    public void Init(HudBottomBarTipsType type)
    {
        ClearAll();
        // InGame and Vehciel get the same set.
        foreach (var i in type == HudBottomBarTipsType.Default ? outside : inGame)
            if (all[i] is var (key, tip, panel) && (panel == PanelEnum.None || UIManager.HasPanel(panel)))
                Add(key, tip);
    }

    public void Add(string keyStr, string tipStr)
    {
        if (UIManager.CreateWidgetSync<KeyGuideWidget>() is not { RootElement: { } root } widget)
            return;
        widget.Init(keyStr, tipStr);
        View.keyPromptGroup.Add(root);
        keyGuideWidgets.Add(widget);
    }

    public void ClearAll()
    {
        // The group lets go of the elements and the list of the widgets; both must be emptied, or
        // a new Init would add to the old row.
        View.keyPromptGroup.Clear();
        MuiUtil.ClearWidgets(keyGuideWidgets);
    }

    protected override async Task OnCreate()
    {
        await UIManager.PreloadWidget(WidgetEnum.KeyGuideWidget);
        await UIManager.PreloadWidget(WidgetEnum.KeyboardPromptWidget);
    }

    protected override void OnClear() => ClearAll();
}
