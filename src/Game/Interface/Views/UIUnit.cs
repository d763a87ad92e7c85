/*
 * Gives a piece of interface its view, motions and particles. InitFiles makes a controller only
 * for the kinds of asset that exist and registers it with MuiTool; ClearMotions and ClearParticles
 * unregister it and give it back. Calls that start or measure a motion go through Motions, which
 * yields null without a controller, so that durations fall back to 0. RootElement must be set
 * before the view or the controllers are made, as they are built on it.
 */
using Engine;
using Engine.Interface;
using Veyra.Gameplay.Modules.UI;
using Veyra.MLogRuntime;

namespace Veyra.Framework.UI;

/// What panels and widgets have in common: a document's tree, a view of it, and its motions.
public abstract class UIUnit
{
    protected UIView? _baseView;
    MotionController? _motionController;
    ParticleController? _particleController;

    /// The top of its own copy of the document.
    public Element? RootElement { get; set; }

    public abstract Type ViewType { get; }

    /// The name that the layout index knows.
    internal abstract string InfoName { get; }

    /// How log lines call it.
    private protected abstract string Kind { get; }

    public void SetAsFirstSibling() => RootElement?.SendToBack();

    public void SetAsLastSibling() => RootElement?.BringToFront();

    public void InitMotionAsset(UIMotionSO[] motionAssets)
    {
        _motionController = MotionController.GetController();
        _motionController.InitMotions(motionAssets, RootElement!, InfoName);
        MuiTool.Motion?.RegisterController(_motionController.RootHash, _motionController);
    }

    public void InitParticleAsset(Template[] particleAssets)
    {
        _particleController = ParticleController.GetController();
        _particleController.InitParticles(particleAssets, RootElement!, InfoName);
        MuiTool.Particle?.RegisterParticleController(_particleController);
    }

    /// Starts a motion and returns its duration.
    public float TryPlay(string motionName) => Motions(nameof(TryPlay), motionName)?.PlayMotion(motionName) ?? 0;

    /// Returns when the motion has ended; at once when there is none.
    public async Task FullPlay(string motionName)
    {
        // Null for want of a controller and a duration of 0 both fail the pattern, so the method
        // returns at once; a duration of 0.5 is waited out.
        if (Motions(nameof(FullPlay), motionName)?.PlayMotion(motionName) is > 0 and var duration)
            await Frame.Delay(duration);
    }

    public void AutoPlayMotion() => Motions(nameof(AutoPlayMotion))?.AutoPlayMotion();

    public void TryStop(string motionName) => _motionController?.StopMotion(motionName);

    /// <summary>
    /// Goes past Motions to the field, so a unit without motions takes this call without a warning;
    /// UIPanel's Show and Hide use it when one cuts the other short.
    /// </summary>
    public void StopAllMotion() => _motionController?.StopAllMotion();

    /// All that play by themselves stand at their beginning.
    public void InitMotionState() => Motions(nameof(InitMotionState))?.ResetAutoPlayMotion();

    public void InitMotionState(string motionName) => Motions(nameof(InitMotionState), motionName)?.ResetMotion(motionName);

    public float GetMotionDuration(string motionName) => Motions(nameof(GetMotionDuration), motionName)?.GetMotionTime(motionName) ?? 0;

    public void ShowParticle(string name) => _particleController?.Show(name);

    public void HideParticle(string name) => _particleController?.Hide(name);

    public void ResetParticle(string name) => _particleController?.Reset(name);

    internal void InitFiles(in UnitFiles files)
    {
        if (files.Motions.Length > 0)
            InitMotionAsset(files.Motions);
        if (files.Particles.Length > 0)
            InitParticleAsset(files.Particles);
    }

    /// <summary>
    /// A view that exists is kept, so a second call changes nothing. ViewType needs a public
    /// constructor without parameters, and a type that is no UIView leaves _baseView null.
    /// </summary>
    private protected void MakeView()
    {
        if (_baseView != null)
            return;
        _baseView = Activator.CreateInstance(ViewType) as UIView;
        _baseView?.Init(RootElement!);
    }

    private protected void DisposeView()
    {
        _baseView?.Dispose();
        _baseView = null;
    }

    private protected void ClearMotions()
    {
        if (_motionController is not { } controller)
            return;
        // The field is emptied first, so that a repeated call ends at the check above; the hash is
        // read for unregistering before the controller is given back.
        _motionController = null;
        MuiTool.Motion?.UnregisterController(controller.RootHash);
        MotionController.FreeController(controller);
    }

    private protected void ClearParticles()
    {
        if (_particleController is not { } controller)
            return;
        _particleController = null;
        MuiTool.Particle?.UnregisterParticleController(controller);
        ParticleController.FreeController(controller);
    }

    private protected MotionController? Motions(string operation, string? motionName = null, string end = ".")
    {
        // The text is put together only when MLog.Warning is there. TryPlay on a panel gives
        // "UIPanel TryPlay: MotionController is not initialized, panel name: ..., motion name:
        // ..." after the module's prefix.
        if (_motionController == null && MLog.Warning is { } log)
        {
            var line = LogModule.UI + Kind + " " + operation + ": MotionController is not initialized, panel name: " + InfoName;
            log.Log((motionName == null ? line : line + ", motion name: " + motionName) + end);
        }
        return _motionController;
    }
}
