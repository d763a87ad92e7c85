namespace City.Vehicles;

/// What a car comes apart into. Each pane has its own number, and moves with the part that holds it.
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
