/*
 * Walks each follower straight towards its current route point in the fixed step, then turns it to
 * the next index, with the last point leading back to the first.
 */
namespace CitySim.Core;

/// <summary>Moves entities along their closed routes without overshooting a point.</summary>
[UpdateIn<FixedStepGroup>]
public sealed class SimpleRouteFollowerSystem : GameSystem
{
    Query followers = null!;

    protected override void OnCreate() =>
        Require(followers = Query().All<SimpleRouteFollowerComponent, Buffer<SimpleRouteElement>, LocalTransform>());

    protected override void OnUpdate()
    {
        foreach (var rows in followers)
            foreach (var i in rows)
            {
                ref var follower = ref rows.Write<SimpleRouteFollowerComponent>()[i];
                ref var place = ref rows.Write<LocalTransform>()[i].Position;
                var route = rows.Read<Buffer<SimpleRouteElement>>()[i].Span;
                if (route.IsEmpty)
                    continue;
                // NodeIndex is not checked here, so whoever shortens a route must also reset it.
                var way = route[follower.NodeIndex].Position - place;
                var (distance, step) = (way.Length(), follower.MovementSpeed * Time.Delta);
                // Zero distance takes the first branch, so the division never sees it.
                place = distance <= step ? route[follower.NodeIndex].Position : place + way * (step / distance);
                // With 0.18 m to go and a step of 0.1, 0.08 remains, which is within 0.1 and
                // selects the next point.
                if (distance - step <= follower.AchieveDistance)
                    follower.NodeIndex = (follower.NodeIndex + 1) % route.Length;
            }
    }
}
