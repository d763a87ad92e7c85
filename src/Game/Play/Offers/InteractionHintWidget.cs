namespace Veyra.Play.Offers;

/// <summary>An action that the player can take here, with its key.</summary>
public sealed partial class InteractionHintWidget : UIWidget<InteractionHintWidgetView>
{
    /// <summary>Shortest time in seconds between two uses by key. The button has the same limit against double clicks.</summary>
    const float ClickInterval = 1;

    /// <summary>Greatest distance in metres of any offer. It separates the kinds in <see cref="Order"/>.</summary>
    const float Apart = 1000;

    static readonly string[] inputs = ["", InputEventId.Interact_F, InputEventId.Interact_G, InputEventId.Interact_H];
    static readonly string[] caps = [.. Enum.GetNames<InteractKey>().Select(KeyCaps.Of)];

    Action? onClick;
    InteractKey keyType;
    int version;
    bool isSetData, isWanted;
    double lastKeyPress = double.NegativeInfinity;

    /// <summary>Entity that makes the offer; 0 if it comes from the client itself.</summary>
    public ulong EntityId { get; private set; }

    public int Cmd { get; private set; }

    public bool IsShow { get; private set; }

    /// <summary>Text for a label that shows the offer's key; empty while it has none.</summary>
    internal string Cap => IsShow && keyType != InteractKey.None ? CapOf(keyType) : "";

    public int ClientInteractTipId { get; set; }

    /// <summary>Returns the position of the offer's object; null for offers without one, which have a fixed place on the screen.</summary>
    internal Func<Vector3?>? Thing { get; set; }

    /// <summary>Returns the distance to the offer's object in metres; null if the offer doesn't depend on a place.</summary>
    public Func<float>? Distance { get; set; }

    public float Away => Distance?.Invoke() ?? 0;

    internal OfferKind OfferKind { get; set; } = OfferKind.Thing;

    /// <summary>
    /// Sort key: lower values come first. Offers that a mission asks for have a negative distance, and come before all others.
    /// </summary>
    internal float Order => Away is var away && away < 0 ? away : (int)OfferKind * Apart + away;

    /// <summary>Returns the text for a label that shows the key.</summary>
    internal static string CapOf(InteractKey key) => caps[(int)key];

    public void Show()
    {
        IsShow = true;
        View.interactionHintWidget.IsShown = true;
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

    /// <summary>
    /// Shows or hides the offer. If it is already visible, only its key changes. Returns false while it is still being filled.
    /// </summary>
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
        View.interactionHintWidget.IsShown = false;
        StopListening();
    }

    void SetWindowKey()
    {
        StopListening();
        if (Define.platformType != EPlatformType.Standalone)
            return;
        View.keyGroup.IsShown = keyType != InteractKey.None;
        if (keyType == InteractKey.None)
            return;
        View.keyLabelPro.value = CapOf(keyType);
        ListenInput(inputs[(int)keyType], OnKey);
    }

    internal void OnKey()
    {
        if (Time.UnscaledNow - lastKeyPress < ClickInterval)
            return;
        lastKeyPress = Time.UnscaledNow;
        OnClick();
    }

    /// <summary>Takes the offer. The phone is put away first, because it would cover a screen that opens now.</summary>
    void OnClick()
    {
        Phone.MuiPhoneTool.TryClosePhone().Forget();
        onClick?.Invoke();
    }
}
