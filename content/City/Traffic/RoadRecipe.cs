using System.Text.Json;
using CitySim.Crowd.Doors;
using CitySim.Roads.Baking;
using CitySim.Roads.Streaming;
using Engine.Assets;
using Engine.Entities;

namespace City.Traffic;

/// <summary>
/// Bakes the lanes and lights of the streets for the city's simulation, and makes the lamps that it switches and the doors that it opens.
/// </summary>
public sealed class RoadRecipe(int size = CityRecipe.Size) : IRecipe
{
    const string Scene = "City/Roads.entities", Lamp = "City/Lamp";

    /// <summary>
    /// Largest size in metres of a city whose roads are always loaded. Those of larger cities are loaded around the player.
    /// </summary>
    const int WholeUpTo = 1024;

    /// <summary>
    /// The recipe must also run again when the libraries of the traffic or of the entities change, because the baked roads depend on them.
    /// </summary>
    public string Version => $"{size} {typeof(RoadBaker).Module.ModuleVersionId} {typeof(EntityWorld).Module.ModuleVersionId}";

    public void Make(IOutput output)
    {
        using var world = new EntityWorld();
        var network = TrafficPlan.Make(size);
        AddFreeKerbs(output, network);
        if (size > WholeUpTo)
            AddSections(output, RoadBaker.BakeSections(network, world, Log.Warning));
        else
            RoadBaker.Bake(network, world, Log.Warning);
        output.Add(Scene, EntitySceneLoader.FileKind, world.Save());
        output.AddText("Config/EntityAssetCollector.asset",
            $$"""{ "$type": "EntityAssetCollector", "EntityScenes": { "EntitySubScene": "{{Scene}}" } }""", "data");

        output.AddMesh("City/Doorway.asset", HouseDoor.MakeOpening());
        output.AddMesh("City/DoorWing.asset", HouseDoor.MakeWing());
        output.AddText(DoorCatalogue.Path, JsonSerializer.Serialize(new Dictionary<string, object>
        {
            ["$type"] = nameof(DoorCatalogue), ["Opening"] = new[] { new { Mesh = "City/Doorway.asset", Until = 60 } },
            ["Wing"] = new[] { new { Mesh = "City/DoorWing.asset", Until = 60 } }, ["Hinge"] = HouseDoor.Half,
            ["Outside"] = PavementBuilder.Inner - HouseDoor.Depth,
        }), "data");

        var light = Furniture.TrafficLight;
        var levels = light.Levels.Select((until, i) =>
        {
            var mesh = $"{Lamp}.{i}.asset";
            output.AddMesh(mesh, Furniture.MakeSignalLamp((Detail)i));
            return new { Mesh = mesh, Until = until };
        }).ToArray();
        output.AddText(LampCatalogue.Path, JsonSerializer.Serialize(new Dictionary<string, object>
        {
            ["$type"] = nameof(LampCatalogue), ["Lamp"] = levels, ["Step"] = Furniture.SignalStep,
            ["WalkerLamp"] = new[] { Furniture.WalkerLamp.X, Furniture.WalkerLamp.Y, Furniture.WalkerLamp.Z },
            ["WalkerStep"] = Furniture.WalkerStep, ["WalkerSize"] = Furniture.WalkerSize,
            ["Heads"] = Furniture.SignalHeads.Select(static head => new[] { head.X, head.Y, head.Z }),
        }), "data");
    }

    /// <summary>
    /// Writes the free places at kerbs for the server, which brings players their vehicles there. Places at which the traffic parks are
    /// left out.
    /// </summary>
    void AddFreeKerbs(IOutput output, RoadNetwork network)
    {
        var parking = network.Nodes.Where(static node => node.Type == TrafficNodeType.Parking)
            .Select(static node => new Vector2(node.Position.X, node.Position.Z)).ToArray();
        output.AddText("Config/Data/Kerbs.json", JsonSerializer.Serialize(CityPlan.Make(size).Kerbs.Places
            .Where(place => place.Use == KerbUse.Free && !parking.Any(other => Vector2.DistanceSquared(other, place.Place) < 1))
            .Select(static place => new { X = MathF.Round(place.Place.X, 1), Z = MathF.Round(place.Place.Y, 1),
                Turn = MathF.Round(Thing.TurnTo(place.Heading), 1) })));
    }

    static void AddSections(IOutput output, RoadSection[] sections)
    {
        foreach (var (index, section) in sections.Index())
        {
            using var world = new EntityWorld();
            world.Add(world.Create(), section);
            output.Add(RoadSections.PathOf(index), EntitySceneLoader.FileKind, world.Save());
        }
    }
}
