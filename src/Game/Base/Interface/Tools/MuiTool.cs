/*
 * Owns the tools for picking, motion, particles and effects, and passes the manager's updates and
 * shutdown on to them. The static properties go through p_instance and return null while there is
 * no instance, so callers have to allow for that.
 */
namespace Veyra.Base.Interface;

/// <summary>Provides the tools that panels share. They exist as long as the game runs.</summary>
public sealed class MuiTool : BaseManager<MuiTool>
{
    readonly PickTool pickTool = new();
    readonly MotionTool motionTool = new();
    readonly MuiParticleTool particleTool = new();
    readonly MuiEffectTool effectTool = new();

    public static MuiTool? Instance => p_instance;

    public static PickTool? Pick => p_instance?.pickTool;

    public static MotionTool? Motion => p_instance?.motionTool;

    public static MuiEffectTool? EffectTool => p_instance?.effectTool;

    public static MuiParticleTool? Particle => p_instance?.particleTool;

    protected override void OnUpdate(float deltaTime)
    {
        pickTool.Tick();
        motionTool.Update();
        particleTool.Update();
        // The effect tool gets the elapsed time because its fades and pulses are counted in
        // seconds.
        effectTool.Update(deltaTime);
    }

    protected override void OnLateUpdate() => motionTool.LateUpdate();

    protected override void OnShutdown()
    {
        motionTool.Dispose();
        particleTool.Dispose();
    }
}
