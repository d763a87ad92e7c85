using CitySim.Roads;

namespace CitySim.Props;

/// <summary>Switches traffic lights off when their pole is knocked over. Drivers then behave as at a crossroad without lights.</summary>
sealed class PropLights(EntityWorld world)
{
    readonly Query frames = world.Query().All<LightFrameData, LocalTransform>();

    /// <summary>Switches the light on the pole with this foot on or off.</summary>
    internal void Switch(Vector3 foot, bool work)
    {
        if (world.CountOf<PathGraphReference>() == 0 || FrameNear(foot) is not { IsNone: false } frame)
            return;
        var graph = world.Single<PathGraphReference>().Graph;
        var light = world.Read<LightFrameData>(frame).Light;
        for (var path = 0; path < graph.Count; path++)
            if (graph.GetPathData(path).Light == light && FrameNear(graph.GetRouteNodes(path)[0].Position, light) == frame)
                graph.SwitchLight(path, work);
        if (work)
            world.Remove<PropsDamagedTag>(frame);
        else
            world.Add<PropsDamagedTag>(frame);
    }

    /// <summary>Returns the housing nearest to the place, of all lights or only of the given one.</summary>
    Entity FrameNear(Vector3 place, int light = -1)
    {
        var (nearest, least) = (Entity.None, float.MaxValue);
        foreach (var rows in frames)
            foreach (var i in rows)
                if ((light < 0 || rows.Read<LightFrameData>()[i].Light == light)
                    && Vector3.DistanceSquared(rows.Read<LocalTransform>()[i].Position, place) is var away && away < least)
                    (nearest, least) = (rows.Entities[i], away);
        return nearest;
    }
}
