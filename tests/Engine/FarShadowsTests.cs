using System.Numerics;
using Engine.Drawing;
using Xunit;

namespace EngineTests;

public class FarShadowsTests
{
    const int Size = 128, Middle = 64;
    const float Top = 30;

    /// <summary>Computes the shadow of a tower of 5 × 5 m, with the sun in one direction after the other.</summary>
    [Fact]
    public void A_tower_only_shades_the_area_behind_it()
    {
        var roofs = new float[Size * Size];
        for (var z = Middle - 2; z <= Middle + 2; z++)
            for (var x = Middle - 2; x <= Middle + 2; x++)
                roofs[z * Size + x] = Top;
        var shadows = new FarShadows(roofs, Size, unitsPerMetre: 2);
        for (var turn = 0; turn < 360; turn += 15)
        {
            var (sin, cos) = MathF.SinCos(turn * MathF.PI / 180);
            shadows.Begin(Vector3.Normalize(new Vector3(sin, 0.7f, cos)));
            while (!shadows.AreCast)
                shadows.Cast(50);
            foreach (var distance in (int[])[8, 20, 35])
            {
                // The ray passes the tower's near edge, which is up to 3.5 m before its middle.
                Assert.InRange(HeightAt(-distance), Top - distance * 0.7f, Top - (distance - 4.5f) * 0.7f);
                Assert.Equal(0, HeightAt(distance));
            }
            Assert.Equal(0, HeightAt(-50));

            float HeightAt(int away) =>
                shadows.Heights[(Middle + (int)MathF.Round(cos * away)) * Size + Middle + (int)MathF.Round(sin * away)] / 2f;
        }
    }
}
