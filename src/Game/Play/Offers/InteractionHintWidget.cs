using Engine.Interface;

namespace Veyra.Play.Offers;

/// One thing that can be done here, with the key for it.
public sealed partial class InteractionHintWidget : UIWidget<InteractionHintWidgetView>
{
    /// As the button: who presses twice means it once.
    const float ClickInterval = 1;

    /// <summary>Metres. No offer is so far away.</summary>
    const float Apart = 1000;

    static readonly string[] inputs = ["", InputEventId.Interact_F, InputEventId.Interact_G, InputEventId.Interact_H];
    static readonly string[] letters = Enum.GetNames<InteractKey>();

    Action? onClick;
    InteractKey keyType;
    int version;
    bool isSetData, isWanted;
    double lastKeyPress = double.NegativeInfinity;

    /// Who offers it. 0 for what the game itself offers.
    public ulong EntityId { get; private set; }

    public int Cmd { get; private set; }

    public bool IsShow { get; private set; }

    public int ClientInteractTipId { get; set; }

    /// Where the thing is to which it belongs. Without one it keeps to its corner.
    internal Func<Vector3?>? Thing { get; set; }

    /// How far its thing is, in metres; null for what is offered wherever he stands.
    public Func<float>? Distance { get; set; }

    public float Away => Distance?.Invoke() ?? 0;

    internal OfferKind OfferKind { get; set; } = OfferKind.Thing;

    /// <summary>Lower ones come first. What the player is asked for has a distance below 0, and comes before all others.</summary>
    internal float Order => Away is var away && away < 0 ? away : (int)OfferKind * Apart + away;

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
        EntityId = 0;
        Cmd = 0;
        version++;
        Disappear();
    }

    /// False while it is still being filled. One that stands there already only changes its key.
    public bool DisPlay(bool isShow, InteractKey keyType)
    {
        isWanted = isShow;
        if (!isShow)
        {
            Disappear();
            return true;
        }
        var isOtherKey = this.keyType != keyType;
        this.keyType = keyType;
        if (isSetData)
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

    void Disappear()
    {
        IsShow = false;
        View.interactionHintWidget.Style.Display = Display.None;
        StopListening();
    }

    void SetWindowKey()
    {
        StopListening();
        if (Define.platformType != EPlatformType.Standalone)
            return;
        View.keyGroup.Style.Display = keyType == InteractKey.None ? Display.None : Display.Flex;
        if (keyType == InteractKey.None)
            return;
        View.keyLabelPro.value = KeyCaps.Of(letters[(int)keyType]);
        ListenInput(inputs[(int)keyType], OnKey);
    }

    internal void OnKey()
    {
        if (Time.UnscaledNow - lastKeyPress < ClickInterval)
            return;
        lastKeyPress = Time.UnscaledNow;
        OnClick();
    }

    void OnClick() => onClick?.Invoke();
}
