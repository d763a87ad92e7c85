namespace Veyra.Base.Interface;

/// <summary>
/// Base class of reusable parts of panels. The code that creates a widget must add its root element to a panel, update it if necessary, and
/// destroy it.
/// </summary>
public abstract class UIWidget : UIUnit, ICustomWidget
{
    public WidgetInfo info;

    bool isClear;

    protected UIWidget()
    {
        InfoName = GetType().Name;
        Name = Enum.TryParse(InfoName, out WidgetEnum name) ? name : WidgetEnum.None;
    }

    /// <summary>The widget's name, derived from its class.</summary>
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

/// <summary>A widget with the named elements of its document. Listeners to these elements are removed when it is destroyed.</summary>
public abstract class UIWidget<TView> : UIWidget where TView : UIView, new()
{
    public TView View => (TView)baseView!;

    private protected override UIView NewView() => new TView();
}
