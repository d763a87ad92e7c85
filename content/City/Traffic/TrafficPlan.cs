/*
 * Runs the builders in turn on one shared RoadNetwork. The order matters: lanes come first because
 * later builders look up their nodes, routes add the tram stops that the pavement builder then
 * searches for, and crossings are sought last, when the paths are there.
 */
namespace City.Traffic;

/// <summary>Makes the network of lanes, lights and pedestrian paths.</summary>
public static class TrafficPlan
{
    public static RoadNetwork Make(int size)
    {
        var city = CityPlan.Make(size);
        var plan = city.Streets;
        var network = new RoadNetwork();
        var lanes = new LaneBuilder(plan, network);
        lanes.Build();
        new KerbBuilder(city.Kerbs, network, lanes).Build();
        var parks = new CarParkBuilder(network, lanes, city.Things);
        foreach (var block in plan.Blocks.Where(block => block.Use == BlockUse.CarPark))
            parks.Build(new CarPark(block));
        new RouteBuilder(plan, network, lanes).Build();
        new PavementBuilder(city, network, lanes).Build();
        CrossingFinder.Find(network.Paths);
        return network;
    }
}
