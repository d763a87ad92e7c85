using Engine.Animation;

namespace Veyra.World.Animation;

/// How a body that nobody leads holds itself.
public sealed class Stance : Component
{
    public Transition? Movement;

    protected override void OnEnable()
    {
        if (Movement != null)
            Get<LayerPlayer>()?.Play(Movement);
    }
}
