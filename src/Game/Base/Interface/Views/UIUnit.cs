using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>Base class of panels and widgets. It owns the elements, their view and the motions.</summary>
public abstract class UIUnit : EventListener
{
    private protected UIView? baseView;
    MotionController? motionController;
    ParticleController? particleController;

    /// <summary>Root of the elements created from the document.</summary>
    public Element? RootElement { get; set; }

    /// <summary>Whether the panel or widget still exists. Check this after each await.</summary>
    protected bool HasView => baseView != null;

    protected override bool CanListen => HasView;

    /// <summary>Name in the layout index.</summary>
    internal string InfoName { get; private protected init; } = "";

    /// <summary>Name of the type in log messages.</summary>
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

    /// <summary>Starts a motion at the given second and returns its duration, or 0 if it doesn't exist.</summary>
    public float TryPlay(string motionName, float from = 0) => Motions(nameof(TryPlay), motionName)?.PlayMotion(motionName, from) ?? 0;

    /// <summary>Plays a motion and returns when it has ended, or at once if it doesn't exist.</summary>
    public async Task FullPlay(string motionName)
    {
        if (Motions(nameof(FullPlay), motionName)?.PlayMotion(motionName) is > 0 and var duration)
            await Frame.Delay(duration);
    }

    public void AutoPlayMotion() => Motions(nameof(AutoPlayMotion))?.AutoPlayMotion();

    public void TryStop(string motionName) => motionController?.StopMotion(motionName);

    public void StopAllMotion() => motionController?.StopAllMotion();

    /// <summary>Resets all automatic motions to their beginning.</summary>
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

    /// <summary>
    /// Creates a widget and adds it to an element and to the list that is used to remove it. Returns null if the panel was closed in the
    /// meantime.
    /// </summary>
    protected async Task<T?> AddWidget<T>(Element group, List<UIWidget> widgets) where T : UIWidget, new()
    {
        var widget = await UIManager.CreateWidget<T>();
        if (widget?.RootElement is not { } root || !HasView)
        {
            widget?.Clear();
            return null;
        }
        widgets.Add(widget);
        group.Add(root);
        return widget;
    }
}
