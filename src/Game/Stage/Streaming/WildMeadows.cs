using System.Numerics;
using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// <summary>
/// Draws high grass and flowers in the landscape around the city. Only those near the camera exist; their positions are always the same.
/// </summary>
public sealed class WildMeadows : Behaviour
{
    /// <summary>Side length of a square in metres.</summary>
    const int Side = 8;

    /// <summary>Number of tufts per square.</summary>
    const int Tufts = 3;

    /// <summary>Number of squares on each side of the camera's square.</summary>
    const int Reach = 6;

    MovingCopies copies = null!;
    (int X, int Z) middle = (int.MinValue, 0);
    int cells;

    /// <summary>Levels of detail, beginning with the nearest.</summary>
    public MeshLevel[] Levels { get; set; } = [];

    /// <summary>Bounds of the city, where nothing is drawn: minimum x and z, then maximum x and z.</summary>
    public Vector4 City { get; set; }

    /// <summary>Height of the plain below the hills in metres.</summary>
    public float Height { get; set; }

    /// <summary>The z-coordinate of the shore. The sea is at lower values.</summary>
    public float Shore { get; set; }

    protected override void Awake()
    {
        copies = Object.Add<MovingCopies>();
        copies.Levels = Levels;
        copies.Shadows = ShadowMode.None;
    }

    protected override void Update()
    {
        if (Camera.Main is not { } camera)
            return;
        var eye = camera.Transform.Position;
        var here = ((int)MathF.Floor(eye.X / Side), (int)MathF.Floor(eye.Z / Side));
        if (here == middle && cells == HillLand.CellsThere)
            return;
        (middle, cells) = (here, HillLand.CellsThere);
        copies.Clear();
        for (var z = middle.Z - Reach; z <= middle.Z + Reach; z++)
            for (var x = middle.X - Reach; x <= middle.X + Reach; x++)
                for (var i = 0; i < Tufts; i++)
                    Grow(x, z, i);
    }

    void Grow(int x, int z, int number)
    {
        var chance = unchecked((uint)x * 0x9E3779B1u ^ (uint)(z * Tufts + number) * 0x85EBCA77u);
        chance = unchecked((chance ^ chance >> 15) * 0x2C1B3C6Du);
        chance ^= chance >> 13;
        var place = new Vector3((x + Share(0)) * Side, Height, (z + Share(8)) * Side);
        if (place.Z < Shore || place.X > City.X && place.X < City.Z && place.Z > City.Y && place.Z < City.W)
            return;
        if (HillLand.HeightAt(place) is { } height && height > place.Y)
        {
            if (ConstDataManager.GetAudioMaterialType(null, place) == AudioMaterialType.Gravel)
                return;
            place.Y = height;
        }
        copies.Add(new MovingCopy(Matrix4x4.CreateScale(0.6f + 0.6f * Share(16)) * Matrix4x4.CreateRotationY(MathF.Tau * Share(20))
            * Matrix4x4.CreateTranslation(place)));

        float Share(int bit) => (chance >> bit & 255) / 256f;
    }
}
