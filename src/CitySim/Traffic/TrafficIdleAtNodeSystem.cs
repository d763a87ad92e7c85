/*
 * Holds a car for 5 to 10 seconds while its TrafficIdleNodeProcessComponent is switched on. The
 * first update draws the end time and sets the IdleNode flag; the first one at or after that time
 * undoes both and switches the component off.
 */
using CitySim.Core;

namespace CitySim.Traffic;

/// <summary>Lets cars pause for a moment at nodes of the type Idle.</summary>
[UpdateIn<TrafficProcessNodeGroup>]
public sealed class TrafficIdleAtNodeSystem : GameSystem
{
    const float MinIdleTime = 5, MaxIdleTime = 10;

    Query cars = null!;

    protected override void OnCreate() => Require(cars = Query().All<TrafficTag, TrafficIdleNodeProcessComponent, TrafficStateComponent>());

    protected override void OnUpdate()
    {
        foreach (var rows in cars)
        {
            var pauses = rows.Write<TrafficIdleNodeProcessComponent>();
            var states = rows.Write<TrafficStateComponent>();
            foreach (var i in rows)
                if (pauses[i].DeactivateTimestamp == 0)
                {
                    pauses[i].DeactivateTimestamp = Time.Now + float.Lerp(MinIdleTime, MaxIdleTime, World.Random.NextSingle());
                    states[i].TrafficIdleState |= TrafficIdleState.IdleNode;
                }
                else if (Time.Now >= pauses[i].DeactivateTimestamp)
                {
                    // Back to 0, which marks a pause without an end time; a stale time would end
                    // the next pause at once.
                    pauses[i] = default;
                    states[i].TrafficIdleState &= ~TrafficIdleState.IdleNode;
                    rows.Switch<TrafficIdleNodeProcessComponent>(i, false);
                }
        }
    }
}
