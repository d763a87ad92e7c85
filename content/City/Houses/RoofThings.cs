/*
 * Spreads a few things across a flat roof in a row from side to side, each at a random depth, with
 * finer shapes and rounder edges at close range. Draw picks the number and the first kind at
 * random and then takes the kinds in turn.
 */
namespace City.Houses;

/// <summary>Draws two to four different things, such as chimneys and tanks, on every flat roof.</summary>
sealed class RoofThings(Shaper shaper, Detail detail, Random random)
{
    internal void Draw(float top, float width, float depth)
    {
        var round = detail == Detail.Near ? 0.06f : 0;
        // The width limits the number: a 9 m roof has room for (9 - 3) / 3 = 2 things, a 12 m roof
        // for 3.
        var count = Math.Min(random.Next(2, 5), (int)((width - 3) / 3));
        var first = random.Next(4);
        for (var i = 0; i < count; i++)
        {
            // Each thing stands in the middle of its share of the width: three on a 12 m roof
            // stand at -3, 0 and 3. The depth keeps them 3 m from the front and 2.5 m from the
            // back.
            var place = new Vector3((i + 0.5f) / count * (width - 3) - (width - 3) / 2, top, -random.Between(3, depth - 2.5f));
            // There are at most four things and four kinds, so no kind comes twice on one roof.
            switch ((first + i) % 4)
            {
                case 0:
                    DrawTank(place);
                    break;
                case 1:
                    shaper.With(0xB9BEC2).Box(place + new Vector3(0, 0.5f, 0), new Vector3(1.6f, 1, 1.1f), round, open: true);
                    if (detail == Detail.Near)
                        shaper.With(Paints.Metal).Lathe(place + new Vector3(0, 1.01f, 0), 8, (0.4f, 0), (0, 0.02f));
                    break;
                case 2:
                    // Slot 1 gives this block the colour of the house's walls.
                    shaper.With(new Color32(240, 240, 240), slot: 1)
                        .Box(place + new Vector3(0, 1.2f, 0), new Vector3(2.8f, 2.4f, 2.6f), round, open: true);
                    break;
                default:
                    shaper.With(Paints.Wood).Box(place + new Vector3(0, 0.25f, 0), new Vector3(2.2f, 0.5f, 0.8f), round, open: true);
                    shaper.With(0x86AB52).Box(place + new Vector3(0, 0.7f, 0), new Vector3(2, 0.6f, 0.7f), 0.2f, open: true);
                    break;
            }
        }
    }

    void DrawTank(Vector3 place)
    {
        var sides = detail == Detail.Near ? 10 : 6;
        shaper.With(0x8C5B41).Lathe(place, sides, (1.1f, 1.2f), (1.15f, 3.2f));
        // A cone closes the top, and a flat ring of sides closes the underside, which shows from
        // below because the tank stands on legs 1.2 m high.
        shaper.With(0x5E5148).Lathe(place, sides, (1.3f, 3.2f), (0, 4.1f)).Lathe(place, sides, (0, 1.2f), (1.1f, 1.2f));
        if (detail <= Detail.Middle)
            foreach (var (x, z) in new[] { (-0.7f, -0.7f), (0.7f, -0.7f), (-0.7f, 0.7f), (0.7f, 0.7f) })
                shaper.With(Paints.Metal).Box(place + new Vector3(x, 0.6f, z), new Vector3(0.12f, 1.2f, 0.12f), open: true);
    }
}
