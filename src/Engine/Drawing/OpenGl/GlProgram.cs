/*
 * Compiles and links a shader, lists its properties, and sets them before drawing. Compile builds
 * the program, and the constructor then asks OpenGL for the uniforms, giving each texture a fixed
 * unit and reading the default of each number. Apply looks up values in the frame packet and sends
 * only numbers that differ from the last ones sent. That works because OpenGL keeps uniform values
 * per program, so they must not be set elsewhere.
 */
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine.Drawing;

/// <summary>A compiled shader with its properties, which are the uniforms whose names begin with an underscore.</summary>
sealed class GlProgram
{
    /// <summary>
    /// First texture unit for a shader's own textures. Lower units are reserved for shadows, lamps and the city's height map.
    /// </summary>
    const int FirstOwnUnit = 7;

    struct Uniform
    {
        internal int Property, Location, Unit;
        internal bool IsTexture, IsVector;
        internal Vector4 Default, Current;
    }

    readonly GL gl;
    readonly Uniform[] uniforms;

    internal GlProgram(GL gl, uint handle)
    {
        this.gl = gl;
        Handle = handle;
        // The list is filled here at once, so an unsupported property type throws inside the
        // constructor and is handled in Compile. Handle must be set before.
        uniforms = [.. ListUniforms()];
    }

    internal uint Handle { get; }

    /// <summary>Texture unit of the property "_Picture", or -1 if the shader has none.</summary>
    internal int PictureUnit { get; private set; } = -1;

    /// <summary>Compiles a shader file. Returns null on failure and logs the position of the error.</summary>
    internal static GlProgram? Compile(GL gl, string name, IReadOnlyCollection<string> keywords)
    {
        var handle = gl.CreateProgram();
        try
        {
            foreach (var (type, stage) in ((ShaderType, string)[])[(ShaderType.VertexShader, "VERTEX"),
                (ShaderType.FragmentShader, "FRAGMENT")])
            {
                var text = new ShaderText(name, stage, keywords);
                var shader = gl.CreateShader(type);
                gl.ShaderSource(shader, text.ToString());
                gl.CompileShader(shader);
                var message = gl.GetShaderInfoLog(shader);
                if (gl.GetShader(shader, ShaderParameterName.CompileStatus) == 0)
                    throw new InvalidDataException(text.Explain(message).Trim());
                gl.AttachShader(handle, shader);
                // OpenGL only marks the attached shader for deletion; it goes away together with
                // the program.
                gl.DeleteShader(shader);
            }
            gl.LinkProgram(handle);
            if (gl.GetProgram(handle, ProgramPropertyARB.LinkStatus) == 0)
                throw new InvalidDataException($"{name}.glsl: {gl.GetProgramInfoLog(handle).Trim()}");
            return new GlProgram(gl, handle);
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException)
        {
            gl.DeleteProgram(handle);
            Log.Error($"Shader '{string.Join(' ', [name, .. keywords])}' can't be used: {exception.Message}");
            return null;
        }
    }

    /// <summary>
    /// Sets the shader's properties. The renderer's own values come first, then the material's, then the defaults in the shader.
    /// </summary>
    internal void Apply(FramePacket packet, ValueRange own, ValueRange material, GlTextures textures)
    {
        // The loop needs references: with copies of the struct, the new Current would be lost.
        foreach (ref var uniform in uniforms.AsSpan())
        {
            if (uniform.IsTexture)
            {
                var texture = Find(packet.Textures, uniform.Property, own.FirstTexture, own.TextureCount)
                    ?? Find(packet.Textures, uniform.Property, material.FirstTexture, material.TextureCount) ?? Texture.White;
                // Textures are bound on each call, because units belong to the whole context and
                // another program may have changed them.
                textures.Bind(uniform.Unit, texture);
                continue;
            }
            // If the material sets 0.5 and the default is 1, a renderer without its own value gets
            // 0.5. A following material without the property gets 1 again, so nothing carries
            // over.
            var value = Find(packet.Vectors, uniform.Property, own.FirstVector, own.VectorCount)
                ?? Find(packet.Vectors, uniform.Property, material.FirstVector, material.VectorCount) ?? uniform.Default;
            if (value == uniform.Current)
                continue;
            uniform.Current = value;
            if (uniform.IsVector)
                gl.ProgramUniform4(Handle, uniform.Location, value.X, value.Y, value.Z, value.W);
            else
                gl.ProgramUniform1(Handle, uniform.Location, value.X);
        }
    }

    /// <summary>
    /// The renderer's own value wins even if it is 0: own 0 and material 1 give false. A property
    /// set in neither place counts as 0.
    /// </summary>
    internal static bool WantsLightMap(FramePacket packet, ValueRange own, ValueRange material) =>
        (Find(packet.Vectors, Property.HasLightMap, own.FirstVector, own.VectorCount)
            ?? Find(packet.Vectors, Property.HasLightMap, material.FirstVector, material.VectorCount) ?? default).X > 0;

    /// <summary>
    /// Searches only the given range of the packet's shared list. The first match wins, and null
    /// lets the caller try the next source.
    /// </summary>
    static Texture? Find(List<(int Property, Texture Texture)> values, int property, int first, int count)
    {
        foreach (ref readonly var entry in CollectionsMarshal.AsSpan(values).Slice(first, count))
            if (entry.Property == property)
                return entry.Texture;
        return null;
    }

    static Vector4? Find(List<(int Property, Vector4 Value)> values, int property, int first, int count)
    {
        foreach (ref readonly var entry in CollectionsMarshal.AsSpan(values).Slice(first, count))
            if (entry.Property == property)
                return entry.Value;
        return null;
    }

    IEnumerable<Uniform> ListUniforms()
    {
        // Only uniforms that the linked program really uses are listed, so a property without
        // effect on the result may be missing.
        var count = gl.GetProgram(Handle, ProgramPropertyARB.ActiveUniforms);
        var unit = FirstOwnUnit;
        for (var i = 0u; i < count; i++)
        {
            var name = gl.GetActiveUniform(Handle, i, out _, out var type);
            if (!name.StartsWith('_'))
                continue;
            var uniform = new Uniform
            {
                Property = Property.Id(name),
                Location = gl.GetUniformLocation(Handle, name),
                IsTexture = type == UniformType.Sampler2D,
                IsVector = type == UniformType.FloatVec4,
            };
            if (uniform.IsTexture)
            {
                // Units are handed out in the order of the listing: three textures get 7, 8 and 9.
                // The sampler is told its unit once, and Apply then only binds textures to it.
                gl.ProgramUniform1(Handle, uniform.Location, uniform.Unit = unit++);
                if (name == "_Picture")
                    PictureUnit = uniform.Unit;
            }
            else if (uniform.IsVector || type == UniformType.Float)
                uniform.Default = uniform.Current = ReadDefault(uniform.Location);
            else
                throw new InvalidDataException($"property {name} is a {type}; it must be a float, a vec4 or a sampler2D.");
            yield return uniform;
        }
    }

    /// <summary>
    /// Must run before the first Apply: right after linking, a uniform still holds the initial
    /// value written in the shader, or 0 if there is none.
    /// </summary>
    Vector4 ReadDefault(int location)
    {
        Span<float> value = stackalloc float[4];
        gl.GetUniform(Handle, location, value);
        return new Vector4(value);
    }
}
