using Engine.Assets;

namespace Engine.Drawing;

/// <summary>A list of shaders that can be compiled in advance, a few per frame.</summary>
public sealed class ShaderVariantCollection : DataAsset
{
    List<ShaderVariant> variants = [];

    public int variantCount => variants.Count;

    public int warmedUpVariantCount { get; private set; }

    public bool isWarmedUp => warmedUpVariantCount == variantCount;

    /// <summary>Marks all shaders as not compiled. Call it after a change of quality, which needs other shaders.</summary>
    public void BeginAnew() => warmedUpVariantCount = 0;

    /// <summary>Compiles up to this number of further shaders in the next frame.</summary>
    public void WarmUpProgressively(int count)
    {
        for (; count > 0 && !isWarmedUp; count--)
        {
            var variant = variants[warmedUpVariantCount++];
            Graphics.Prepare(new Material(variant.shader, variant.keywords) { Blend = variant.blend });
        }
    }
}
