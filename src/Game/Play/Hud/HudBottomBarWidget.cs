using Engine.Input;
using Engine.Interface;
using Veyra.Protocol;
using Veyra.World.Interaction;

namespace Veyra.Play.Hud;

/// <summary>Row along the bottom of the screen with the keys that work now. Keys that the player has learnt are hidden.</summary>
public sealed class HudBottomBarWidget : UIWidget<HudBottomBarWidgetView>
{
    public enum HudBottomBarTipsType { Default, InGame, Vehciel }

    static readonly (string Key, string Tip, PanelEnum Panel, Func<PlayerControls, InputAction> Action)[] all =
    [
        ("Esc", "#手机界面", PanelEnum.PhoneDesktop, static keys => keys.UIOperation.OpenPhone),
        ("Esc", "#设置界面", PanelEnum.SettingsPopUp, static keys => keys.UIOperation.OpenPhone),
        ("L-Alt", "#唤起鼠标", PanelEnum.None, static keys => keys.Cursor.ShowCursor),
        ("M", "#地图", PanelEnum.Map, static keys => keys.UIOperation.OpenMap),
        ("B", "#打开背包", PanelEnum.Inventory, static keys => keys.UIOperation.OpenInventory),
    ];

    /// <summary>Indices into <see cref="all"/> of the keys for the city, for matches and for vehicles.</summary>
    static readonly int[] outside = [0, 2, 3], inGame = [1, 2, 3, 4], atWheel = [1, 2, 3];

    readonly List<KeyGuideWidget> keyGuideWidgets = [];
    readonly List<KeyHint> hints = [];

    /// <summary>Whether the player stays in this state until a key ends it, such as on a bench or with a box in his hands.</summary>
    internal static bool IsStay(FsmState<PlayerController>? state) =>
        state is AnimationSynchInteractState or InteractState or HideState or HoldUpState;

    /// <summary>
    /// Shows the keys of a situation, after those of the player's stay, if any. Keys whose panel doesn't exist are left out, and so is the
    /// map during a match, which has none; the hall before it has one.
    /// </summary>
    internal void Init(HudBottomBarTipsType type, FsmState<PlayerController>? stay)
    {
        ClearAll();
        AddStay(stay);
        foreach (var i in type switch { HudBottomBarTipsType.Default => outside, HudBottomBarTipsType.Vehciel => atWheel, _ => inGame })
            if (all[i] is var (key, tip, panel, action) && (panel == PanelEnum.None || UIManager.HasPanel(panel))
                && (panel != PanelEnum.Map || SceneManager.UniverseType != SceneTypeEnumProto.Dungeon) && Add(key, tip) is { } hint)
                hints.Add(new KeyHint(hint, action(InputManager.PlayerControls),
                    onPads: panel == PanelEnum.Inventory ? InputManager.PlayerControls.UIOperation.OpenInventoryByPad : null));
    }

    public Element? Add(string keyStr, string tipStr)
    {
        if (UIManager.CreateWidgetSync<KeyGuideWidget>() is not { RootElement: { } root } widget)
            return null;
        widget.Init(KeyCaps.Of(keyStr), tipStr);
        root.SetClass("for-keys", !KeyCaps.IsOnPads(keyStr));
        View.keyPromptGroup.Add(root);
        keyGuideWidgets.Add(widget);
        return root;
    }

    public void ClearAll()
    {
        hints.ForEach(static hint => hint.Clear());
        hints.Clear();
        View.keyPromptGroup.Clear();
        MuiUtil.ClearWidgets(keyGuideWidgets);
    }

    protected override async Task OnCreate()
    {
        await UIManager.PreloadWidget(WidgetEnum.KeyGuideWidget);
        await UIManager.PreloadWidget(WidgetEnum.KeyboardPromptWidget);
    }

    protected override void OnClear() => ClearAll();

    void AddStay(FsmState<PlayerController>? stay)
    {
        if (!IsStay(stay))
            return;
        if (stay is HoldUpState)
        {
            // On gamepads, the trigger that accelerates cars throws as well.
            Add("W", "#扔出")?.AddClass("by-mouse");
            return;
        }
        var place = stay as AnimationSynchInteractState;
        Add(stay is HideState ? "W A S D" : "W / S", stay is HideState ? "#爬出来" : place?.IsStanding == true ? "#走开" : "#起身");
        if (place?.HasGestures == true)
            Add("A / D", "#换动作");
        if (place is { OperationName: not "" and var operation })
            Add("E", operation);
    }
}
