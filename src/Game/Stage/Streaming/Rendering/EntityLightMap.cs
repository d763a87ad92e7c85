using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// <summary>The light map of a single placed mesh.</summary>
sealed class EntityLightMap
{
    readonly LightMapInfo info;
    readonly WrapData<Texture> texture;
    PropertyValues? values;

    internal EntityLightMap(LightMapInfo info, uint priority)
    {
        this.info = info;
        texture = StreamingSource.GetLightMapTex(info.texturePath, priority);
        texture.AddRef();
    }

    internal bool IsDone => texture.IsDone;

    /// <summary>
    /// The renderer's values, or null if the light map isn't loaded yet or can't be loaded. The mesh then has the general lighting.
    /// </summary>
    internal PropertyValues? Values
    {
        get
        {
            if (values != null || texture.GetValue() is not { IsPlaceholder: false } light)
                return values;
            values = new PropertyValues();
            values.SetLightMap(light, null, info.tiling, info.offset);
            return values;
        }
    }

    internal void Release() => texture.RemoveRef();
}
