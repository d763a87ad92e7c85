namespace Veyra.Framework.UI;

/// A part of a screen that is used again and again. Who creates it puts its root element somewhere, updates it if
/// needed, and ends it.
public abstract class UIWidget : UIUnit, ICustomWidget
{
    public WidgetInfo info;

    bool _isClear;

    public abstract WidgetEnum Name { get; }

    /// Widgets that have no name of their own go by their class.
    internal override string InfoName => Name != WidgetEnum.None ? Name.ToString() : GetType().Name;

    private protected override string Kind => "UIWidget";

    public async Task Create()
    {
        MakeView();
        _isClear = false;
        await OnCreate();
    }

    public void Clear()
    {
        if (_isClear)
            return;
        _isClear = true;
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
