using Engine.Interface;

namespace Veyra.Base.Interface;

/// What panels and widgets have in common: a document's tree, a view of it, and its motions.
public abstract class UIUnit : EventListener
{
    private protected UIView? baseView;
    MotionController? motionController;
    ParticleController? particleController;

    /// The top of its own copy of the document.
    public Element? RootElement { get; set; }

    /// Until it has ended. Whoever waits for something asks before he goes on.
    protected bool HasView => baseView != null;

    protected override bool CanListen => HasView;

    /// The name that the layout index knows.
    internal string InfoName { get; private protected init; } = "";

    /// How log lines call it.
    private protected abstract string Kind { get; }

    public void SetAsFirstSibling() => RootElement?.SendToBack();

    public void SetAsLastSibling() => RootElement?.BringToFront();

    public void InitMotionAsset(UIMotionSO[] motionAssets)
    {
        motionController = MotionController.GetController();
        motionController.InitMotions(motionAssets, RootElement!, InfoName);
        MuiTool.Motion?.RegisterController(motionController.RootHash, motionController);
    }

    public void InitParticleAsset(Template[] particleAssets)
    {
        particleController = ParticleController.GetController();
        particleController.InitParticles(particleAssets, RootElement!, InfoName);
        MuiTool.Particle?.RegisterParticleController(particleController);
    }

    /// Starts a motion, so many seconds on, and returns its duration.
    public float TryPlay(string motionName, float from = 0) => Motions(nameof(TryPlay), motionName)?.PlayMotion(motionName, from) ?? 0;

    /// Returns when the motion has ended; at once when there is none.
    public async Task FullPlay(string motionName)
    {
        if (Motions(nameof(FullPlay), motionName)?.PlayMotion(motionName) is > 0 and var duration)
            await Frame.Delay(duration);
    }

    public void AutoPlayMotion() => Motions(nameof(AutoPlayMotion))?.AutoPlayMotion();

    public void TryStop(string motionName) => motionController?.StopMotion(motionName);

    public void StopAllMotion() => motionController?.StopAllMotion();

    /// All that play by themselves stand at their beginning.
    public void InitMotionState() => Motions(nameof(InitMotionState))?.ResetAutoPlayMotion();

    public void InitMotionState(string motionName) => Motions(nameof(InitMotionState), motionName)?.ResetMotion(motionName);

    public float GetMotionDuration(string motionName) => Motions(nameof(GetMotionDuration), motionName)?.GetMotionTime(motionName) ?? 0;

    public void ShowParticle(string name) => particleController?.Show(name);

    public void HideParticle(string name) => particleController?.Hide(name);

    public void ResetParticle(string name) => particleController?.Reset(name);

    internal void InitFiles(in UnitFiles files)
    {
        if (files.Motions.Length > 0)
            InitMotionAsset(files.Motions);
        if (files.Particles.Length > 0)
            InitParticleAsset(files.Particles);
    }

    private protected abstract UIView NewView();

    private protected void MakeView()
    {
        if (baseView != null)
            return;
        baseView = NewView();
        baseView.Init(RootElement!);
    }

    private protected void DisposeView()
    {
        StopListening();
        baseView?.Dispose();
        baseView = null;
    }

    private protected void ClearMotions()
    {
        if (motionController is not { } controller)
            return;
        motionController = null;
        MuiTool.Motion?.UnregisterController(controller.RootHash);
        MotionController.FreeController(controller);
    }

    private protected void ClearParticles()
    {
        if (particleController is not { } controller)
            return;
        particleController = null;
        MuiTool.Particle?.UnregisterParticleController(controller);
        ParticleController.FreeController(controller);
    }

    private protected MotionController? Motions(string operation, string? motionName = null, string end = ".")
    {
        if (motionController == null && MLog.Warning is { } log)
        {
            var line = LogModule.UI + Kind + " " + operation + ": MotionController is not initialized, panel name: " + InfoName;
            log.Log((motionName == null ? line : line + ", motion name: " + motionName) + end);
        }
        return motionController;
    }

    /// Puts a widget of its own into a part of the screen, and into the list by which they end. Null when the screen is gone before it is there.
    protected async Task<T?> AddWidget<T>(Element group, List<UIWidget> widgets) where T : UIWidget, new()
    {
        var widget = await UIManager.CreateWidget<T>();
        if (widget?.RootElement is not { } root || !HasView)
            return null;
        widgets.Add(widget);
        group.Add(root);
        return widget;
    }
}
