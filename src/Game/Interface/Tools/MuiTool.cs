/*
 * Owns one of each shared tool and hands them out through static properties, which are null while
 * there is no instance. It drives the tools each frame: picking, motions, particles and effects in
 * OnUpdate, then the removal of motions in OnLateUpdate.
 */
using Engine;
using Veyra.Framework.Core;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// The door to the tools that panels share. They live as long as the game.
[StandIn("phone, pad and previews, which come with their features")]
public sealed class MuiTool : BaseManager<MuiTool>
{
    readonly PickTool _pickTool = new();
    readonly MotionTool _motionTool = new();
    readonly MuiParticleTool _particleTool = new();
    readonly MuiEffectTool _effectTool = new();
    readonly MuiPanelOpenTool _panelTool = new();

    public static MuiTool? Instance => p_instance;

    public static PickTool? Pick => p_instance?._pickTool;

    public static MuiPanelOpenTool? Panel => p_instance?._panelTool;

    public static MotionTool? Motion => p_instance?._motionTool;

    public static MuiEffectTool? EffectTool => p_instance?._effectTool;

    public static MuiParticleTool? Particle => p_instance?._particleTool;

    /// For what is said in passing, from the first moment on.
    internal static Task OpenTips() => Task.WhenAll(UIManager.Open<TipsFloatPanel>(), UIManager.Open<CommonTipsPanel>(), UIManager.Open<SubtitlesPanel>());

    /// <summary>
    /// Panels can be opened only when UIManager is ready; otherwise this finishes at once and
    /// OpenTips has to be called separately.
    /// </summary>
    protected override Task OnInit() => UIManager.IsInit ? OpenTips() : Task.CompletedTask;

    protected override void OnUpdate(float deltaTime)
    {
        _pickTool.Tick();
        _motionTool.Update();
        _particleTool.Update();
        _effectTool.Update(deltaTime);
    }

    /// <summary>
    /// Drops the controllers unregistered during the frame; one that has been registered again by
    /// now stays.
    /// </summary>
    protected override void OnLateUpdate() => _motionTool.LateUpdate();

    protected override void OnShutdown()
    {
        // Its event subscriptions would otherwise outlive the manager.
        _panelTool.Dispose();
        _motionTool.Dispose();
        _particleTool.Dispose();
    }
}
