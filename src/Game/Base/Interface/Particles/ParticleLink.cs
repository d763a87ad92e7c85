using Engine.Drawing;

namespace Veyra.Base.Interface;

/// On the template of particles for the interface: what they look like and where in the document they fly.
public sealed class ParticleLink : Component
{
    public enum InsertPosition { AfterTarget, BeforeTarget }

    public Texture texture = Texture.White;

    /// An element of the panel or widget.
    public string targetElementName = "";

    /// Behind the target as it is seen, or in front of it.
    public InsertPosition insertPosition;
}
