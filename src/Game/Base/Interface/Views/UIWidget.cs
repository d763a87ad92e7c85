namespace Veyra.Base.Interface;

/// A part of a screen that is used again and again. Who creates it puts its root element somewhere, updates it if
/// needed, and ends it.
public abstract class UIWidget : UIUnit, ICustomWidget
{
    public WidgetInfo info;

    bool isClear;

    protected UIWidget()
    {
        InfoName = GetType().Name;
        Name = Enum.TryParse(InfoName, out WidgetEnum name) ? name : WidgetEnum.None;
    }

    /// That of its class.
    public WidgetEnum Name { get; }

    private protected override string Kind => "UIWidget";

    public async Task Create()
    {
        MakeView();
        isClear = false;
        await OnCreate();
    }

    public void Clear()
    {
        if (isClear)
            return;
        isClear = true;
        StopListening();
        ClearMotions();
        ClearParticles();
        OnClear();
        DisposeView();
    }

    public virtual void Update(float deltaTime) => OnUpdate(deltaTime);

    public float GetMaxAutoPlayDuration() => Motions(nameof(GetMaxAutoPlayDuration))?.GetMaxAutoPlayMotionTime() ?? 0;

    protected virtual Task OnCreate() => Task.CompletedTask;

    protected virtual void OnClear() { }

    protected virtual void OnUpdate(float deltaTime) { }
}

/// A part with the elements that its document names. What hears clicks on them ends with it too.
public abstract class UIWidget<TView> : UIWidget where TView : UIView, new()
{
    public TView View => (TView)baseView!;

    private protected override UIView NewView() => new TView();
}
