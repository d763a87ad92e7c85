using Engine.Animation;

namespace Veyra.World.Animation;

/// <summary>Plays one animation on a body that no other component animates.</summary>
public sealed class Stance : Component
{
    public Transition? Movement;

    protected override void OnEnable()
    {
        if (Movement != null)
            Get<LayerPlayer>()?.Play(Movement);
    }
}
