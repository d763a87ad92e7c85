/*
 * Shows one interaction hint with its button and, on the standalone platform, the key that does
 * the same. DisPlay shows or hides it and stores the key; SetWindowKey draws the letter and
 * subscribes that key, while Disappear and OnClear take the subscription back. Click and key press
 * both end in OnClick, which invokes _onClick.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// One thing that can be done here, with the key for it.
public sealed partial class InteractionHintWidget : UIWidget
{
    /// As the button: who presses twice means it once.
    const float ClickInterval = 1;

    /// <summary>
    /// Both arrays are indexed by the number of an InteractKey, so their order must follow that
    /// enum. Slot 0 only fills its place: UnsubscribeKey skips it.
    /// </summary>
    static readonly string[] inputs = ["", InputEventId.Interact_F, InputEventId.Interact_G, InputEventId.Interact_H];
    static readonly string[] letters = Enum.GetNames<InteractKey>();

    Action? _onClick;
    InteractKey _keyType;
    int _version;
    bool _isSetData;
    /// <summary>
    /// Minus infinity lets the first press through, as the time since then is infinite.
    /// </summary>
    double lastKeyPress = double.NegativeInfinity;

    public override WidgetEnum Name => WidgetEnum.InteractionHintWidget;

    public override Type ViewType => typeof(InteractionHintWidgetView);

    /// Who offers it. 0 for what the game itself offers.
    public ulong EntityId { get; private set; }

    public int Cmd { get; private set; }

    public bool IsShow { get; private set; }

    public int ClientInteractTipId { get; set; }

    InteractionHintWidgetView View => (InteractionHintWidgetView)_baseView!;

    public void Show()
    {
        IsShow = true;
        View.interactionHintWidget.Style.Display = Display.Flex;
        InitMotionState("ShowInteractionHintWidget");
        TryPlay("ShowInteractionHintWidget");
        SetWindowKey();
    }

    public void Hide()
    {
        (EntityId, Cmd) = (0, 0);
        _version++;
        Disappear();
    }

    /// False while it is still being filled. One that stands there already only changes its key.
    public bool DisPlay(bool isShow, InteractKey keyType)
    {
        if (!isShow)
        {
            Disappear();
            return true;
        }
        var isOtherKey = _keyType != keyType;
        _keyType = keyType;
        // The key is already stored here, so the Show that comes after the filling picks it up.
        if (_isSetData)
            return false;
        if (!IsShow)
            Show();
        else if (isOtherKey)
            SetWindowKey();
        return true;
    }

    protected override Task OnCreate()
    {
        View.hintButton.SetClickInterval(ClickInterval);
        View.hintButton.onClick += OnClick;
        return Task.CompletedTask;
    }

    protected override void OnClear()
    {
        View.hintButton.onClick -= OnClick;
        UnsubscribeKey();
    }

    void Disappear()
    {
        IsShow = false;
        View.interactionHintWidget.Style.Display = Display.None;
        UnsubscribeKey();
    }

    void SetWindowKey()
    {
        // Comes first so that a change from F to G leaves only G subscribed, and a change to None
        // leaves nothing.
        UnsubscribeKey();
        if (Define.platformType != EPlatformType.Standalone)
            return;
        View.keyGroup.Style.Display = _keyType == InteractKey.None ? Display.None : Display.Flex;
        if (_keyType == InteractKey.None)
            return;
        View.keyLabelPro.value = letters[(int)_keyType];
        InputManager.InputEvent.Subscribe(inputs[(int)_keyType], OnKey);
    }

    void UnsubscribeKey()
    {
        // Goes through all inputs, since _keyType may already hold the new key and no longer tells
        // which one was subscribed.
        foreach (var input in inputs.AsSpan(1))
            InputManager.InputEvent.Unsubscribe(input, OnKey);
    }

    void OnKey()
    {
        // The button's own interval doesn't see key presses, so they are spaced here. After a
        // press at 10.0 one at 10.6 is dropped without moving lastKeyPress, and one at 11.0 counts
        // again.
        if (Time.UnscaledNow - lastKeyPress < ClickInterval)
            return;
        lastKeyPress = Time.UnscaledNow;
        OnClick();
    }

    void OnClick() => _onClick?.Invoke();
}
