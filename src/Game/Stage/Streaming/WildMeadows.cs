using System.Numerics;
using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// High grass and flowers on the land behind the last street. They are the same whenever one comes back, but only those around the
/// camera are there.
public sealed class WildMeadows : Behaviour
{
    /// Metres along a square, each with so many tufts, and squares to each side of the camera's.
    const int Side = 8, Tufts = 3, Reach = 6;

    MovingCopies copies = null!;
    (int X, int Z) middle = (int.MinValue, 0);
    int cells;

    /// From near to far.
    public MeshLevel[] Levels { get; set; } = [];

    /// Its least x and z, then its greatest: nothing wild grows there.
    public Vector4 City { get; set; }

    /// Of the fields below the hills.
    public float Height { get; set; }

    /// The sea lies at lower z.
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
