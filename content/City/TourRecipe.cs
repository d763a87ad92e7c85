using System.Globalization;

namespace City;

/// The scene that the game opens with: the city, and a camera that travels through its streets.
public sealed class TourRecipe : IRecipe
{
    const float Height = 4.5f;

    /// Where it comes by, in shares of the city's size.
    static readonly Vector2[] sights = [new(-0.165f, -0.22f), new(0.05f, -0.1f), new(0.26f, 0.08f), new(-0.16f, 0.26f)];

    public void Make(IOutput output)
    {
        var plan = StreetPlan.Make(CityRecipe.Size);
        var stops = sights.Select(sight => plan.Junctions.MinBy(junction => Vector2.Distance(junction.Place, sight * plan.Size))!).ToArray();
        var path = Enumerable.Range(0, stops.Length).SelectMany(i => FindWay(stops[i], stops[(i + 1) % stops.Length])).ToList();
        for (var i = 0; i < 3; i++)
            path = Round(path);
        output.AddText("Scene/Street/Street.prefab", $$"""
            {
              "name": "Street",
              "children": [
                { "name": "City", "components": [{ "$type": "PlacedTemplate", "template": "City/City.prefab" }] },
                {
                  "name": "Camera", "tag": "MainCamera",
                  "components": [
                    { "$type": "Camera" },
                    { "$type": "CameraTour", "path": [{{string.Join(", ", path.Select(point => string.Create(CultureInfo.InvariantCulture, $"[{point.X:0.##}, {Height}, {point.Y:0.##}]")))}}] }
                  ]
                }
              ]
            }
            """, "template");
    }

    /// The points of the roads that lead from one junction to another over the fewest others.
    static IEnumerable<Vector2> FindWay(Junction from, Junction to)
    {
        // Searched from the end, so that each junction knows the way on.
        var next = new Dictionary<Junction, Arm?> { [to] = null };
        var queue = new Queue<Junction>([to]);
        while (!next.ContainsKey(from) && queue.TryDequeue(out var junction))
            foreach (var arm in junction.Arms)
                if (next.TryAdd(arm.Other.Junction, arm.Other))
                    queue.Enqueue(arm.Other.Junction);
        for (var arm = next[from]; arm != null; arm = next[arm.Other.Junction])
            foreach (var point in arm.IsStart ? arm.Road.Points[..^1] : arm.Road.Points.Reverse().SkipLast(1))
                yield return point;
    }

    /// Cuts every corner of a closed path.
    static List<Vector2> Round(List<Vector2> path) =>
        [.. path.SelectMany((point, i) => new[] { Vector2.Lerp(point, path[(i + 1) % path.Count], 0.25f), Vector2.Lerp(point, path[(i + 1) % path.Count], 0.75f) })];
}
