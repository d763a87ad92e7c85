namespace Engine.Drawing;

/// <summary>A shader with the keywords and the blend mode of a material.</summary>
public sealed class ShaderVariant
{
    public string shader = "Standard";
    public string[] keywords = [];
    public Blend blend;
}
