using Engine.Assets;

namespace Engine.Drawing;

/// Shaders that will be needed together and can be compiled before, a few in each frame.
public sealed class ShaderVariantCollection : DataAsset
{
    List<ShaderVariant> variants = [];

    public int variantCount => variants.Count;

    public int warmedUpVariantCount { get; private set; }

    public bool isWarmedUp => warmedUpVariantCount == variantCount;

    /// Another quality wants other programs.
    public void BeginAnew() => warmedUpVariantCount = 0;

    /// The next frame compiles so many more.
    public void WarmUpProgressively(int count)
    {
        for (; count > 0 && !isWarmedUp; count--)
        {
            var variant = variants[warmedUpVariantCount++];
            Graphics.Prepare(new Material(variant.shader, variant.keywords) { Blend = variant.blend });
        }
    }
}
