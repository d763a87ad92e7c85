namespace Engine.Drawing;

/// A shader with the keywords that a material gives it, and how its colour joins what is there.
public sealed class ShaderVariant
{
    public string shader = "Standard";
    public string[] keywords = [];
    public Blend blend;
}
