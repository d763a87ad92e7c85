using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine.Drawing;

/// <summary>Creates textures, uploads their pixels and remembers which texture each unit holds.</summary>
sealed class GlTextures(GL gl)
{
    readonly uint[] bound = new uint[32];

    internal int Placeholders { get; private set; }

    internal void Begin() => Placeholders = 0;

    internal GlTexture Get(Texture texture)
    {
        if (texture.Copy is not GlTexture copy)
            texture.Copy = copy = new GlTexture(gl, texture);
        return copy;
    }

    internal void Bind(int unit, Texture texture)
    {
        if (texture.IsPlaceholder)
            Placeholders++;
        Bind(unit, Get(texture).Handle);
    }

    internal void Bind(int unit, uint handle)
    {
        if (bound[unit] == handle)
            return;
        bound[unit] = handle;
        gl.BindTextureUnit((uint)unit, handle);
    }

    /// <summary>Marks all units as empty. Call it after deleting a texture, because OpenGL reuses handles.</summary>
    internal void Forget() => Array.Clear(bound);

    /// <summary>Uploads changed pixels and returns their number of bytes.</summary>
    internal int Upload(TextureWrites writes)
    {
        var uploaded = 0;
        foreach (ref readonly var write in CollectionsMarshal.AsSpan(writes.Writes))
        {
            if (write.Texture.IsDisposed)
                continue;
            var pixels = (write.Own ?? CollectionsMarshal.AsSpan(writes.Bytes)[write.FirstByte..])[..(write.Width * write.Height * 4)];
            gl.TextureSubImage2D(Get(write.Texture).Handle, write.Level, write.X, write.Y, (uint)write.Width, (uint)write.Height,
                PixelFormat.Rgba, PixelType.UnsignedByte, pixels);
            uploaded += pixels.Length;
        }
        return uploaded;
    }
}
