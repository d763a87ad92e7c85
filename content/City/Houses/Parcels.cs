/*
 * Fills the blocks meant for houses, one Parcels object per block, and collects the results in one
 * shared list. Fill walks along each edge of the land inside the pavement and lets TryPlace put
 * houses side by side, falling back to a small shop or a gap. Only when the whole block is placed
 * does a second pass count the floors that neighbours hide, because that needs the final houses on
 * both sides. The random stream is seeded by the block, so a block's layout depends on the order
 * of the draws.
 */
namespace City.Houses;

/// <summary>
/// Places houses along the streets of a block: rectangles that lie within the block and don't overlap. The street fronts are closed, with
/// green yards behind them.
/// </summary>
sealed class Parcels(StreetPlan plan, Block block, List<House> houses)
{
    /// <summary>Distance in metres from the kerb to the walls.</summary>
    internal const float Pavement = 4.2f;

    /// <summary>
    /// Each sign must also be a key in ShopDisplay's table, which looks up the goods by it.
    /// </summary>
    static readonly string[] signs =
    [
        "RADIO", "HATS", "FLORA", "BOOKS", "TAILOR", "BAKERY", "CAFE", "PHOTO", "SHOES", "MUSIC", "TOYS", "BIKES", "TEA", "PIZZA", "LAMPS",
        "WOOL",
    ];

    /// <summary>
    /// Holds the block's houses in the order of placing, so the last entry is the one that the next
    /// house is compared with. The corners start at the front and go around the rectangle.
    /// </summary>
    readonly List<(House House, Vector2[] Corners)> placed = [];

    internal static List<House> Fill(StreetPlan plan)
    {
        var houses = new List<House>();
        foreach (var block in plan.Blocks.Where(block => block.Use == BlockUse.Houses))
            new Parcels(plan, block, houses).Fill();
        return houses;
    }

    void Fill()
    {
        var land = Polygon.Inset(block.Kerb, Pavement);
        var random = Seeds.For(block.Id, 11);
        for (var i = 0; i < land.Length; i++)
        {
            var from = land[i];
            var to = land[(i + 1) % land.Length];
            var length = Vector2.Distance(from, to);
            var along = Vector2.Normalize(to - from);
            var at = 0.02f;
            // The narrowest house is 9 m wide, so the search can end once 8 m or less are left.
            while (at < length - 8)
            {
                var style = HouseStyle.Of(KindAt(from + along * at, random));
                var width = random.Pick(style.Widths);
                if (!TryPlace(land, from, along, at, style, width, length, random))
                {
                    // If the chosen house doesn't fit, the smallest one is tried. If that fails
                    // too, the search moves on by a metre and draws a new kind, so the loop always
                    // advances.
                    style = HouseStyle.Of(HouseKind.Shop);
                    width = 9;
                    if (!TryPlace(land, from, along, at, style, width, length, random))
                    {
                        at++;
                        continue;
                    }
                }
                at += width + 0.02f;
            }
        }
        // The number of houses so far becomes the id, which makes it the index in the shared list
        // across all blocks.
        foreach (var (house, corners) in placed)
            houses.Add(house with { Id = houses.Count, Design = house.Design with
                { LeftHidden = HiddenFloors(house, corners, 1), RightHidden = HiddenFloors(house, corners, -1) } });
    }

    HouseKind KindAt(Vector2 place, Random random)
    {
        // Without plazas the distance counts as 300, which falls into the middle band below. Kinds
        // that are listed twice weigh more in the draw.
        var distance = plan.Plazas.Select(plaza => Vector2.Distance(plaza, place)).DefaultIfEmpty(300).Min();
        return distance switch
        {
            < 190 => random.Pick(HouseKind.Office, HouseKind.Office, HouseKind.Tower, HouseKind.Flats, HouseKind.Terrace),
            < 330 => random.Pick(HouseKind.Flats, HouseKind.Terrace, HouseKind.Terrace, HouseKind.Old),
            _ => random.Pick(HouseKind.Old, HouseKind.Old, HouseKind.Terrace, HouseKind.Flats, HouseKind.Terrace),
        };
    }

    /// <summary>
    /// Adds the house and returns true only if it fits the edge, lies on the land and touches no
    /// earlier house. Random is used after these checks, so a failed try here draws nothing.
    /// </summary>
    bool TryPlace(Vector2[] land, Vector2 from, Vector2 along, float at, HouseStyle style, float width, float length, Random random)
    {
        if (at + width > length + 0.01f)
            return false;
        // Points into the block only if the land's corners run so that the inside is on this side
        // of each edge. The 2 cm step keeps the front corners off the border itself.
        var inward = new Vector2(-along.Y, along.X);
        var start = from + along * at + inward * 0.02f;
        Vector2[] corners = [start, start + along * width, start + along * width + inward * style.Depth, start + inward * style.Depth];
        if (corners.Any(corner => !Polygon.Contains(land, corner)) || placed.Exists(other => Touch(other.Corners, corners)))
            return false;
        var variant = random.Next(3);
        // Variants 0, 1 and 2 give the least, middle and greatest height in whole floors: 3, 4 and
        // 5 for a terrace, but 2, 2 and 3 for an old house.
        var floors = style.LeastFloors + variant * (style.MostFloors - style.LeastFloors) / 2;
        var design = new HouseDesign(style.Kind, width, floors, 0, 0, variant, style.HasShop, IsShut: style.HasShop);
        // Neighbouring houses never have the same sign, wall colour or awning colour.
        var before = placed.Count > 0 ? placed[^1].House : null;
        var sign = style.HasShop ? PickOther(signs, before?.Sign) : "";
        placed.Add((new House(0, block.Id, design, start + along * (width / 2), -inward, PickOther(Paints.Walls, before?.WallColor),
            PickOther(Paints.Awnings, before?.AccentColor), sign), corners));
        return true;

        T PickOther<T>(T[] choices, object? than)
        {
            // Draws until the choice differs from the previous house's, so the list needs at least
            // two different values. For the first house the other value is null, which equals no
            // choice.
            var choice = random.Pick(choices);
            while (choice!.Equals(than))
                choice = random.Pick(choices);
            return choice;
        }
    }

    /// <summary>
    /// Returns how many floors of the house are hidden by the house beside it, or 0 if there is none. <paramref name="way"/> is 1 for the
    /// left side as seen from the street, and -1 for the right.
    /// </summary>
    int HiddenFloors(House house, Vector2[] corners, int way)
    {
        var left = new Vector2(house.Facing.Y, -house.Facing.X) * way;
        // Probes a point 0.6 m beyond the flank and 2.5 m behind the front, well past the 2 cm gap
        // between neighbours. If no rectangle contains it, Find returns an empty pair whose house
        // is null.
        var beside = house.Place + left * (house.Design.Width / 2 + 0.6f) - house.Facing * 2.5f;
        var neighbour = placed.Find(other => other.Corners != corners && Polygon.Contains(other.Corners, beside)).House;
        return neighbour == null ? 0 : house.Design.HiddenBy(neighbour.Design.Height);
    }

    /// <summary>Two rectangles overlap unless a side of one of them separates them.</summary>
    static bool Touch(Vector2[] a, Vector2[] b) => !Separates(a, b) && !Separates(b, a);

    /// <summary>
    /// Tells whether a side of a has all of b on its outer side. The direction has length 1, so the
    /// cross product is a distance in metres, and an overlap of up to 1 cm is let through as
    /// rounding. Corners must run in the order that TryPlace gives them.
    /// </summary>
    static bool Separates(Vector2[] a, Vector2[] b)
    {
        for (var i = 0; i < a.Length; i++)
        {
            var from = a[i];
            var along = Vector2.Normalize(a[(i + 1) % a.Length] - a[i]);
            if (Array.TrueForAll(b, point => Polygon.Cross(along, point - from) <= 0.01f))
                return true;
        }
        return false;
    }
}
