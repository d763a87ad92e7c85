using Veyra.Protocol;

namespace Veyra.Base.Interface;

/// <summary>
/// Base class of panels. The manager opens, shows, hides and closes them; subclasses override the methods called at these moments. If Show
/// and Hide overlap, the later call wins. Listeners added from OnShow on are removed when the panel is hidden, all others when it is
/// closed.
/// </summary>
public abstract class UIPanel : UIUnit
{
    public enum PanelSound { Open, Close, Show, Hide }

    static readonly Event<string>[] soundEvents =
        [InterfaceEvents.OpenPanelAudio, InterfaceEvents.ClosePanelAudio, InterfaceEvents.ShowPanelAudio, InterfaceEvents.HidePanelAudio];

    public PanelInfo info;
    public bool isOpen;
    public bool isShow;

    protected bool isShowing;
    protected bool isHiding;
    protected bool isFreezing;
    bool isFirstShow = true;
    bool hasInput, showsCursor;
    int listenCountOfOpen;

    /// <summary>Position in the order of opening. Panels opened later have higher numbers.</summary>
    internal int openedAs;

    protected UIPanel()
    {
        InfoName = GetType().Name[..^"Panel".Length];
        Name = Enum.TryParse(InfoName, out PanelEnum name) ? name : PanelEnum.None;
    }

    /// <summary>The panel's name, derived from its class: <c>PanelEnum.Map</c> stands for MapPanel.</summary>
    public PanelEnum Name { get; }

    internal bool IsOnScreen => (isShow || isShowing) && !isHiding;

    private protected override string Kind => "UIPanel";

    public async Task Open()
    {
        isOpen = true;
        MakeView();
        RootElement!.IsShown = false;
        await OnOpen();
        listenCountOfOpen = ListenCount;
    }

    public async Task Show()
    {
        if (isShowing)
            return;
        if (isHiding)
        {
            isHiding = false;
            StopAllMotion();
        }
        isShowing = true;
        RootElement!.IsShown = true;
        PlayPanelSound(isFirstShow ? PanelSound.Open : PanelSound.Show);
        isFirstShow = false;
        StopListening(listenCountOfOpen);
        await OnShow();
        if (!isShowing)
            return;
        isShowing = false;
        isShow = true;
    }

    public async Task Hide(bool closePanel = false)
    {
        if (isHiding)
            return;
        if (isShowing)
        {
            isShowing = false;
            StopAllMotion();
        }
        isHiding = true;
        isShow = false;
        StopListening(listenCountOfOpen);
        PlayPanelSound(closePanel ? PanelSound.Close : PanelSound.Hide);
        try
        {
            await OnHide();
        }
        finally
        {
            // If the panel was closed, its elements are only released now, because OnHide still needed them.
            if (!isOpen)
                DisposeView();
        }
        if (!isHiding)
            return;
        RootElement!.IsShown = false;
        isHiding = false;
    }

    public void Close()
    {
        if (!isOpen)
            return;
        isOpen = false;
        StopListening();
        ReturnInput();
        ClearMotions();
        ClearParticles();
        OnClose();
        if (!isHiding)
            DisposeView();
    }

    public void Clear() => OnClear();

    /// <summary>
    /// Called when the player presses Escape and no panel opened later has handled it. Returns false if this panel can't be left.
    /// </summary>
    public virtual bool GoBack()
    {
        if (info.layer is UIEnum.UILayer.Hud or UIEnum.UILayer.Float)
            return false;
        UIManager.Close(this).Forget();
        return true;
    }

    /// <summary>Called when another panel of the stack covers this one.</summary>
    public void Freeze()
    {
        isFreezing = true;
        OnFreeze();
    }

    public void Recover()
    {
        isFreezing = false;
        OnRecover();
    }

    public void Update(float deltaTime) => OnUpdate(deltaTime);

    public void LateUpdate() => OnLateUpdate();

    public void PlayPanelSound(PanelSound sound) => EventManager.SendEvent(soundEvents[(int)sound], InfoName);

    public void PlayAllMotion() => Motions(nameof(PlayAllMotion), end: "")?.PlayAllMotion();

    public float GetMaxAutoMotionDuration() => Motions(nameof(GetMaxAutoMotionDuration))?.GetMaxAutoPlayMotionTime() ?? 0;

    public float GetMaxMotionDuration() => Motions(nameof(GetMaxMotionDuration))?.GetMaxMotionTime() ?? 0;

    /// <summary>Enters an input mode and shows the cursor, until <see cref="ReturnInput"/> or the panel's end.</summary>
    protected void TakeInput<TMode>(bool showsCursor = true) where TMode : InputMode, new()
    {
        hasInput = true;
        InputManager.EnterMode<TMode>(this);
        if (!showsCursor || this.showsCursor)
            return;
        this.showsCursor = true;
        CursorManager.ShowCursor();
    }

    /// <summary>Closes the panel when the player is moved, because he only needs it at the object that has opened it.</summary>
    protected void StayAtPlace() => Listen(SceneCmd.TeleportToPointNtf, _ => GoBack());

    protected void ReturnInput()
    {
        if (!hasInput)
            return;
        hasInput = false;
        InputManager.ExitModes(this);
        if (!showsCursor)
            return;
        showsCursor = false;
        CursorManager.HideCursor();
    }

    protected virtual Task OnOpen() => Task.CompletedTask;

    protected virtual void OnClose() { }

    protected virtual void OnClear() { }

    protected virtual Task OnShow() => Task.CompletedTask;

    protected virtual Task OnHide() => Task.CompletedTask;

    protected virtual void OnUpdate(float deltaTime) { }

    protected virtual void OnLateUpdate() { }

    protected virtual void OnFreeze() { }

    protected virtual void OnRecover() { }
}

/// <summary>A panel with the named elements of its document. Listeners to these elements are removed when it closes.</summary>
public abstract class UIPanel<TView> : UIPanel where TView : UIView, new()
{
    public TView View => (TView)baseView!;

    private protected override UIView NewView() => new TView();
}
