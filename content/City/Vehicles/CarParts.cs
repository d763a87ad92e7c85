namespace City.Vehicles;

static class CarParts
{
    internal static bool IsPane(this CarPart part) => part is >= CarPart.Windscreen and <= CarPart.PaneRR;

    internal static bool IsDoor(this CarPart part) => part is >= CarPart.DoorFL and <= CarPart.DoorRR;

    /// <summary>
    /// Returns the part that carries this one: a pane moves with its door or with the body. Other parts carry themselves.
    /// </summary>
    internal static CarPart Holder(this CarPart part) => part switch
    {
        >= CarPart.PaneFL and <= CarPart.PaneRR => part - CarPart.PaneFL + CarPart.DoorFL,
        _ when part.IsPane() => CarPart.Body,
        _ => part,
    };
}
