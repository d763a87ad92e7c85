/*
 * Breaks a pane once: OnBreak sets the flag that blocks repeats, hides the mesh, then plays
 * particles and a sound.
 */
using Engine.Drawing;

namespace Veyra.World.Vehicles;

/// <summary>A window that breaks when it is shot, and stays broken.</summary>
public sealed class CarGlass : Component
{
    public enum GlassPosition { Front, Back, FrontLeft, FrontRight, BackLeft, BackRight, Other }

    const string BrokeParticleEffect = "Effect/Perfab/Vehicle/fx_SmallCarGlasshit.prefab";

    public GlassPosition glassPosition;

    public bool isBroken { get; private set; }

    public void OnBreak()
    {
        // Later hits end here, so the effect and sound don't repeat.
        if (isBroken)
            return;
        isBroken = true;
        if (Get<MeshRenderer>() is { } pane)
            pane.IsEnabled = false;
        // Without a MeshRenderer, the effect plays at the object's own position.
        EffectManager.PlayWithAutoFree(BrokeParticleEffect, position: Get<MeshRenderer>()?.WorldBounds.Center ?? Transform.Position)
            .Forget();
        AudioManager.Play3DAudioAt("vehicle_glass_break", Object);
    }
}
