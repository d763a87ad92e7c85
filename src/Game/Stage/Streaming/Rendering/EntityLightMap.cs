using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// The soft light of a single placed mesh.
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

    /// Null while it loads, and for ever when it can't be: the light is then that of everything else.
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
