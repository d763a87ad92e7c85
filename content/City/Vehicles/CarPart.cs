namespace City.Vehicles;

/// <summary>The parts of a drivable car. Each pane has a number of its own and moves with the part that holds it.</summary>
enum CarPart
{
    Body,
    Bonnet,
    Boot,
    FrontBumper,
    RearBumper,
    DoorFL,
    DoorFR,
    DoorRL,
    DoorRR,
    Windscreen,
    RearWindow,
    SideWindowLeft,
    SideWindowRight,
    PaneFL,
    PaneFR,
    PaneRL,
    PaneRR,
}
