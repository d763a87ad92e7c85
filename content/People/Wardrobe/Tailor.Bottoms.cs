/*
 * Builds further clothes for the lower body: two pairs of trousers, a skirt and boots, each
 * modelled as a distance shape around the joints of the figure and meshed by a sculptor. Both
 * trousers pass a right leg to WithSeat, which mirrors it and adds the hips, while the skirt
 * widens through Flare and brings its own bare legs. Sew, Drape and Part come before the Add of
 * the cloth that they prepare.
 */
namespace People.Wardrobe;

sealed partial class Tailor
{
    /// <summary>
    /// Names must not occur in the other lists that Pieces spreads into its constructor, because a
    /// duplicate key throws there. A name that Pieces sets in its own initializer silently replaces
    /// the one given here.
    /// </summary>
    static Dictionary<string, Func<Tailor, MeshData>> MoreBottoms() => new()
    {
        ["WideTrousers"] = static tailor => tailor.WideTrousers(), ["Joggers"] = static tailor => tailor.Joggers(),
        ["PleatedSkirt"] = static tailor => tailor.PleatedSkirt(), ["Boots"] = static tailor => tailor.Boots(),
    };

    /// <summary>Makes wide trousers, which hide most of the shoe.</summary>
    MeshData WideTrousers()
    {
        var hip = figure["RightThigh"].Joint;
        var knee = figure["RightShin"].Joint;
        var ankle = figure["RightFoot"].Joint;
        // The lower cone ends .03 below the ankle, and the cut at the same height slices its round
        // end into a flat hem.
        var wide = Shape.Cone(hip, knee, figure.Leg[0] + .006f, figure.Leg[1] + .028f)
            .Join(Shape.Cone(knee, ankle - new Vector3(0, .03f, 0), figure.Leg[1] + .028f, .084f), .04f)
            .Keep(place => ankle.Y - .030f - place.Y);
        return Start()
            .Sew(place => new Vector2(place.Y - ankle.Y + .030f, place.Y - figure["Hips"].Joint.Y - .05f))
            .Part(Crotch)
            .Add(WithSeat(wide), .014f, 900, white, Cloth(Slot.Bottom, Cut.Trousers), "Spine", "Hips", "RightThigh", "RightShin",
                "LeftThigh", "LeftShin")
            .ToMesh();
    }

    /// <summary>Makes soft trousers with a stripe down the side and tight cuffs.</summary>
    MeshData Joggers()
    {
        var ankle = figure["RightFoot"].Joint.Y;
        var loose = leg.Grow(.018f).Keep(place => ankle + .045f - place.Y, .03f);
        // The band runs from .008 to .060 above the ankle. The loose leg ends at .045, so its edge
        // lies .015 deep in the cuff.
        var cuff = leg.Grow(.012f).Keep(place => MathF.Abs(place.Y - ankle - .034f) - .026f);
        var surface = Cloth(Slot.Bottom, Cut.Joggers);
        // The first coordinate is 0 only on the outer side of the leg, where the stripe runs.
        // Places nearer to the middle of the body are pushed away from it: .05 further in adds
        // .10.
        return Start()
            .Sew(place => new Vector2(MathF.Abs(place.Z) + MathF.Max(figure["RightThigh"].Joint.X + .03f - MathF.Abs(place.X), 0) * 2,
                place.Y - figure["Hips"].Joint.Y - .05f))
            .Add(cuff, .011f, 90, new Color32(215, 215, 220), Cloth(Slot.Bottom, Cut.None), "RightShin")
            .Add(cuff.Mirrored(), .011f, 90, new Color32(215, 215, 220), Cloth(Slot.Bottom, Cut.None), "LeftShin")
            .Part(Crotch)
            .Add(WithSeat(loose), .014f, 860, white, surface, "Spine", "Hips", "RightThigh", "RightShin", "LeftThigh", "LeftShin")
            .ToMesh();
    }

    /// <summary>Makes a pleated skirt that reaches to the middle of the thigh, with bare legs.</summary>
    MeshData PleatedSkirt()
    {
        var waist = figure["Hips"].Joint.Y + .055f;
        var hem = figure["RightShin"].Joint.Y + .19f;
        var cloth = Shape.Loft([.. figure.Torso.Where(section => section.Y < waist + .1f)]).Grow(.004f).Join(Flare(hem, .075f), .03f)
            .Keep(place => place.Y - waist).Keep(place => hem - place.Y, .006f);
        // The legs run about .07 up into the skirt and are slightly thinner than the body, so no
        // gap shows at the hem.
        var bare = leg.Keep(place => place.Y - hem - .07f).Grow(-.004f);
        return Start()
            .Add(bare, .012f, 220, white, OwnSkin, "RightThigh", "RightShin")
            .Add(bare.Mirrored(), .012f, 220, white, OwnSkin, "LeftThigh", "LeftShin")
            .Sew(place => new Vector2(MathF.Atan2(place.X, place.Z), place.Y - waist + .05f))
            .Drape(figure["RightThigh"].Joint.Y + .03f, hem)
            .Add(cloth, .013f, 680, white, Cloth(Slot.Bottom, Cut.Pleats), "Spine", "Hips")
            .ToMesh();
    }

    /// <summary>Makes boots that reach to the middle of the shin, over the trousers.</summary>
    MeshData Boots()
    {
        var ankle = figure["RightFoot"].Joint;
        var toes = figure.ToeWay;
        var upper = Shape.Ball(ankle + new Vector3(0, -.030f, -.014f), new Vector3(.046f, .055f, .060f))
            .Join(Shape.Ball(ankle + new Vector3(.003f, -.048f, toes * .74f), new Vector3(.050f, .050f, .088f)), .05f)
            .Join(leg.Grow(.026f).Keep(place => place.Y - ankle.Y - .185f, .010f).Keep(place => ankle.Y - .02f - place.Y), .03f)
            .Keep(static place => .018f - place.Y);
        // Covers the shaft's upper edge at .185 above the ankle: the rim spans .164 to .192 and
        // stands .005 further out.
        var rim = leg.Grow(.031f).Keep(place => MathF.Abs(place.Y - ankle.Y - .178f) - .014f);
        // The cut gives the sole straight sides for .07 either way from its middle and elliptical
        // ends of .057 beyond.
        var sole = Shape.Slab(ankle with { Y = .016f } + new Vector3(.003f, 0, toes * .42f), Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ,
            new Vector3(.050f, .016f, .124f), .012f)
            .Keep(place => new Vector2((place.X - ankle.X - .003f) / .053f,
                MathF.Max(MathF.Abs(place.Z - ankle.Z - toes * .42f) - .07f, 0) / .057f).Length() * .05f - .05f);
        var sculptor = Start();
        foreach (var (mirrored, side) in new[] { (false, "Right"), (true, "Left") })
        {
            // The upper and the rim follow the shin as well. The sole below leaves it out, so the
            // shin doesn't bend it.
            string[] bones = [$"{side}Shin", $"{side}Foot", $"{side}Toes"];
            sculptor
                .Add(mirrored ? upper.Mirrored() : upper, .009f, 320, white, Cloth(Slot.Shoes, Cut.None), bones)
                .Add(mirrored ? rim.Mirrored() : rim, .009f, 70, white, new Surface(SurfaceKind.Matte, Slot.Soles), bones)
                .Add(mirrored ? sole.Mirrored() : sole, .008f, 110, white,
                    new Surface(SurfaceKind.Matte, Slot.Soles), $"{side}Foot", $"{side}Toes");
        }
        return sculptor.ToMesh();
    }
}
