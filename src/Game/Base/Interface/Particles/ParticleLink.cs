using Engine.Drawing;

namespace Veyra.Base.Interface;

/// <summary>Component of particle templates for the interface. It defines their texture and their place in the document.</summary>
public sealed class ParticleLink : Component
{
    public enum InsertPosition { AfterTarget, BeforeTarget }

    public Texture texture = Texture.White;

    /// <summary>Name of an element in the panel or widget.</summary>
    public string targetElementName = "";

    /// <summary>Whether the particles are drawn behind or in front of the target.</summary>
    public InsertPosition insertPosition;
}
