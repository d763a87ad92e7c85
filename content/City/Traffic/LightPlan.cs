namespace City.Traffic;

/// <summary>
/// Plans the traffic lights. Opposite arms of a junction form a group and are green together; the groups take turns. Pedestrians cross the
/// arms of a group while the next group is green.
/// </summary>
static class LightPlan
{
    /// <summary>
    /// Seconds by which the lights of each junction are later than those of the junction with the previous number. Otherwise all lights of
    /// the city would change together.
    /// </summary>
    const float Later = 13.6f;

    /// <summary>Returns the index of the light group of each arm.</summary>
    internal static int[] GroupsOf(Junction junction) => LightTimes.GroupsOf([.. junction.Arms.Select(static arm => arm.Direction)]);

    internal static List<LightGroup> Make(Junction junction, int[] groups)
    {
        if (!junction.HasLights)
            return [];
        var count = groups.Max() + 1;
        return [.. Enumerable.Range(0, count).Select(group =>
            new LightGroup(LightTimes.Shift(LightTimes.Cycle(group, count), junction.Id * Later),
                [.. junction.Arms.Where((_, i) => groups[i] == group).Select(HeadOf)])
            {
                WalkerHeads = [.. junction.Arms.Where((arm, i) => arm.HasCrosswalk && (groups[i] + 1) % count == group)
                    .SelectMany(WalkerHeadsOf)],
            })];
    }

    /// <summary>Returns the place of the traffic light: to the right of approaching cars, facing them.</summary>
    internal static LightHead HeadOf(Arm arm)
    {
        var right = new Vector2(-arm.Direction.Y, arm.Direction.X);
        var place = arm.Junction.Place + arm.Direction * (arm.StopCut + 0.6f) + right * (arm.Road.HalfWidth + 0.7f);
        return new LightHead(LaneBuilder.On(place, Furnishing.KerbHeight), Thing.TurnTo(arm.Direction));
    }

    /// <summary>
    /// Returns the places of the pedestrian lights: at both ends of the crosswalk, slightly beside it, each facing the opposite side.
    /// </summary>
    internal static IEnumerable<LightHead> WalkerHeadsOf(Arm arm)
    {
        const float beside = 2.2f, fromKerb = 0.6f;
        var across = new Vector2(arm.Direction.Y, -arm.Direction.X);
        var middle = arm.Junction.Place + arm.Direction * (arm.KerbCut + PavementBuilder.ToCrosswalk + beside);
        foreach (var side in new[] { across, -across })
            yield return new LightHead(LaneBuilder.On(middle + side * (arm.Road.HalfWidth + fromKerb), Furnishing.KerbHeight),
                Thing.TurnTo(-side));
    }
}
