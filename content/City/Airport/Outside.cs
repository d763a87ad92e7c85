/*
 * Yields the things beyond the exit one by one, each with a mesh drawn around its own origin or,
 * for the street, in hall coordinates. AirportRecipe names the mesh file and the node after Name,
 * so names must differ. Distances across the street count from Hall.Exit and move with it.
 */
namespace City.Airport;

/// <summary>Makes the street that is visible through the exit of the hall: each thing with its mesh, place, turn and colours.</summary>
static class Outside
{
    const float Kerb = Hall.Exit + 6, Opposite = Hall.Exit + 17, Height = .15f;

    internal static IEnumerable<(string Name, MeshData Mesh, Vector3 Place, float Turn, int[] Colors)> All()
    {
        yield return ("Street", DrawStreet(), default, 0, []);
        // The z at which the next house begins. The first, 15 wide, is centred at -24 + 7.5 =
        // -16.5, and the second begins at -9, so the row has no gaps.
        var along = -24f;
        foreach (var (kind, width, floors, wall, accent) in new[]
            { (HouseKind.Terrace, 15f, 4, 0xEDB9A2, Paints.Teal), (HouseKind.Old, 11.5f, 3, 0xF6ECD9, Paints.Coral),
                (HouseKind.Flats, 18f, 5, 0xE6B85C, 0x3A4C63) })
        {
            var design = new HouseDesign(kind, width, floors, 0, 0, floors % 3, IsShop: true);
            yield return ($"{kind}", HouseModel.Make(design, Detail.Middle), new Vector3(Opposite + 5, Height, along + width / 2), -90,
                [wall, accent]);
            along += width;
        }
        foreach (var z in new[] { -9.5f, 2.5f })
            yield return ($"Tree{z}", Tree.Street[0].Make(Detail.Near), new Vector3(Opposite + 1.2f, Height, z), z * 40, []);
        // First throws if no car shape is called Taxi.
        yield return ("Taxi", CarModel.Make(CarShape.All.First(static car => car.Name == "Taxi"), Detail.Near),
            new Vector3(Kerb + 1.6f, 0, -3.4f), 180, [0xF2B632]);
    }

    static MeshData DrawStreet()
    {
        const float far = 45;
        var s = new Shaper();
        Lay(Paints.Pavement, Hall.Exit, Kerb, 0);
        Lay(Paints.Asphalt, Kerb, Opposite, -.1f);
        Lay(Paints.Pavement, Opposite, Opposite + 20, Height);
        // The dashes are .02 high and centred at -.09, so they rest on the asphalt at -.1.
        for (var z = -far; z < far; z += 5)
            s.With(Paints.Marking).Box(new Vector3((Kerb + Opposite) / 2, -.09f, z), new Vector3(.15f, .02f, 2.6f));
        return s.ToMesh();

        void Lay(int color, float from, float to, float y) => s.With(color).Floor(new Vector3(from, y, -far), new Vector3(from, y, far),
            new Vector3(to, y, far), new Vector3(to, y, -far));
    }
}
