/*
 * Redraws the house doors each frame from where people are. The order matters: Clear resets how
 * far each door should open, Use raises that for people close by, and Draw turns the doors towards
 * it.
 */
namespace CitySim.Crowd.Doors;

/// <summary>Draws the doors of houses through which people walk.</summary>
[UpdateIn<PresentationGroup>, Manual]
public sealed class DoorDrawSystem : GameSystem
{
    Query people = null!;

    public DrawnDoors? Drawn { get; set; }

    protected override void OnCreate()
    {
        Require<PavementsReference>();
        people = Query().All<StateComponent, DestinationComponent, LocalTransform>();
    }

    protected override void OnUpdate()
    {
        if (Drawn == null)
            return;
        var graph = World.Single<PavementsReference>().Value.Graph;
        Drawn.Clear();
        foreach (var rows in people)
        {
            var ways = rows.Read<DestinationComponent>();
            var transforms = rows.Read<LocalTransform>();
            foreach (var i in rows)
            {
                // Both ends of the way count, since a person may be entering one house or leaving
                // another. Use ignores nodes that aren't houses.
                Drawn.Use(graph, ways[i].DestinationNode, transforms[i].Position);
                Drawn.Use(graph, ways[i].PreviousDestinationNode, transforms[i].Position);
            }
        }
        Drawn.Draw(graph, Time.Delta);
    }

    /// <summary>
    /// Removes the drawn copies, but the doors in use keep their angles and close from there if
    /// updates resume.
    /// </summary>
    protected override void OnStopRunning() => Drawn?.Clear();

    protected override void OnDestroy() => Drawn?.Root.Alive()?.DestroyNow();
}
