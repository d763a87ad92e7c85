using CitySim.Roads;

namespace CitySim.Props;

/// Traffic lights whose pole was knocked over: they go dark, and those who come from there drive as where there are none.
sealed class PropLights(EntityWorld world)
{
    readonly Query frames = world.Query().All<LightFrameData, LocalTransform>();

    /// Of the pole with this foot.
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

    /// The nearest of them all, or of those that always show the same.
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
