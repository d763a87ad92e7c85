namespace City.Traffic;

/// Arms that face each other are green together; one group comes after the other. Who walks over an arm goes with the
/// group after that arm's own, when its cars stand.
static class LightPlan
{
    /// Seconds by which each junction's lights change after those of the junction before, so that the city's lights don't all change together.
    const float Later = 13.6f;

    /// The group of each arm.
    internal static int[] GroupsOf(Junction junction) => LightTimes.GroupsOf([.. junction.Arms.Select(static arm => arm.Direction)]);

    internal static List<LightGroup> Make(Junction junction, int[] groups)
    {
        if (!junction.HasLights)
            return [];
        var count = groups.Max() + 1;
        return [.. Enumerable.Range(0, count).Select(group =>
            new LightGroup(LightTimes.Shift(LightTimes.Cycle(group, count), junction.Id * Later), [.. junction.Arms.Where((_, i) => groups[i] == group).Select(HeadOf)])
            {
                WalkerHeads = [.. junction.Arms.Where((arm, i) => arm.HasCrosswalk && (groups[i] + 1) % count == group).SelectMany(WalkerHeadsOf)],
            })];
    }

    /// At the right of those who come, and turned towards them.
    internal static LightHead HeadOf(Arm arm)
    {
        var right = new Vector2(-arm.Direction.Y, arm.Direction.X);
        var place = arm.Junction.Place + arm.Direction * (arm.StopCut + 0.6f) + right * (arm.Road.HalfWidth + 0.7f);
        return new LightHead(LaneBuilder.On(place, Furnishing.KerbHeight), Thing.TurnTo(arm.Direction));
    }

    /// At both ends of the crosswalk, a little beside it, each turned to those who come from the other side.
    internal static IEnumerable<LightHead> WalkerHeadsOf(Arm arm)
    {
        const float beside = 2.2f, fromKerb = 0.6f;
        var across = new Vector2(arm.Direction.Y, -arm.Direction.X);
        var middle = arm.Junction.Place + arm.Direction * (arm.KerbCut + PavementBuilder.ToCrosswalk + beside);
        foreach (var side in new[] { across, -across })
            yield return new LightHead(LaneBuilder.On(middle + side * (arm.Road.HalfWidth + fromKerb), Furnishing.KerbHeight), Thing.TurnTo(-side));
    }
}
