namespace City.Interaction;

/// <summary>
/// A kind of thing that players use, open or take. The server reads its numbers, the game its template. Its origin is on the ground, and
/// the player stands before it at +z.
/// </summary>
sealed record ThingKind(int Id, string Name, params int[] Flags)
{
    /// <summary>Flag of open things.</summary>
    const int Opened = 2;

    /// <summary>Flag of things that somebody is using.</summary>
    const int Busy = 243;

    /// <summary>
    /// Flag of seats. The numbers below are those of the gameplay flags, which tell the game and the server what can be done with a thing.
    /// </summary>
    const int Furniture = 305;

    /// <summary>Flag of things that can be forced open.</summary>
    const int Openable = 87;

    /// <summary>Flag of things that are forced open by pressing a key many times.</summary>
    const int Quick = 22;

    /// <summary>Flag of things that are forced open by holding a key.</summary>
    const int Hold = 30;

    /// <summary>Flag of things that are forced open by pressing keys in the right order.</summary>
    const int Clicks = 31;
    const int Door = 47;
    const int Lamp = 26;

    /// <summary>Flag of things whose component decides what happens.</summary>
    const int Scripted = 23;
    const int Takeable = 21;

    /// <summary>Flag of things in which players hide.</summary>
    const int Hiding = 114521;
    const int Liftable = 114522;
    const int Device = 1020003;
    const int Bench = 114552;
    const int Appraising = 2010518;
    const int Seeing = 2020003;
    const int Capsules = 2020110;
    const int Notices = 2020114;
    const int Machine = 114533;
    const int Shelf = 10101;
    const int Telephone = 114534;

    /// <summary>Flag of lockers in which loot is safe.</summary>
    const int Safekeeping = 114523;
    const int Fuses = 114524;
    const int Dead = 114501;
    const int Blastable = 114515;
    const int Supplying = 114530;

    internal static readonly ThingKind[] All =
    [
        new(1, "Seat", Furniture) { Reach = 1.9f, Stand = (default, 0), Guid = "1" },
        new(2, "Crate", Openable, Hold)
        {
            Actor = "Prying", Seconds = 1.2, DropGroup = 1, Stand = (new(0, 0, 0.72f), 180), Draw = Containers.DrawCrate,
            Parts = [new("Lid", new(0, 0.5f, -0.26f), new(-105, 0, 0), Containers.DrawCrateLid)],
            Solid = new(new Vector3(0, 0.27f, 0), new Vector3(0.86f, 0.54f, 0.56f)),
        },
        new(3, "ToolBox", Openable, Clicks)
        {
            Actor = "Prying", Seconds = 0.8, DropGroup = 2, Stand = (new(0, 0, 0.66f), 180), Draw = Containers.DrawToolBox,
            Parts = [new("Lid", new(0, 0.3f, -0.17f), new(-100, 0, 0), Containers.DrawToolBoxLid)],
            Solid = new(new Vector3(0, 0.2f, 0), new Vector3(0.66f, 0.4f, 0.36f)),
        },
        new(4, "Safe", Openable, Quick)
        {
            Actor = "Forcing", Seconds = 1.2, DropGroup = 3, Stand = (new(0, 0, 0.78f), 180), Draw = Containers.DrawSafe,
            Parts = [new("Door", new(-0.27f, 0.35f, 0.28f), new(0, -115, 0), Containers.DrawSafeDoor)],
            Solid = new(new Vector3(0, 0.35f, 0), new Vector3(0.62f, 0.7f, 0.56f)),
        },
        new(5, "PearTree", Scripted) { Reach = 1.9f, DropGroup = 4, Pause = 300, Script = "FruitTree", Actor = "Shaking" },
        new(6, "ShedDoor", Door)
        {
            Reach = 1.7f, Draw = ShedThings.DrawInside,
            Parts = [new("Leaf", new(0.45f, 0.02f, 0.05f), new(0, -100, 0), ShedThings.DrawDoor) { Away = -Vector3.UnitZ }],
        },
        new(7, "Lantern", Lamp)
        {
            Reach = 1.9f, Draw = ShedThings.DrawLantern, Glow = ShedThings.DrawGlow,
            Running = [new Node("Light", new(0, 1.75f, 0.16f)).With("Lamp", ("Range", 6), ("Strength", 0.9f))],
        },
        new(9, "GunBox", Openable, Hold)
        {
            Seconds = 1.2, DropGroup = 5, Stand = (new(0, 0, 0.72f), 180), Draw = Containers.DrawGunBox,
            Parts = [new("Lid", new(0, 0.4f, -0.24f), new(-105, 0, 0), Containers.DrawGunBoxLid)],
            Solid = new(new Vector3(0, 0.22f, 0), new Vector3(1.1f, 0.44f, 0.5f)),
        },
        new(10, "Bottles") { Script = "BottleRow", Draw = static s => s.With(0x8A5F3C)
            .Box(new Vector3(0, 0.015f, 0), new Vector3(2.2f, 0.03f, 0.16f), 0.006f) },
        // This kind has no mesh: the game shows the item that lies there.
        new(8, "Find", Takeable) { Reach = 1.8f },
        new(11, "Container", Hiding)
        {
            Reach = 2.2f, Stand = (new(0, 0, 0.95f), 180), Draw = Containers.DrawContainer, Script = "HidingPlace",
            Parts = [new("Lid", new(0, 1.15f, -0.48f), new(105, 0, 0), Containers.DrawContainerLid, 0.7f, "Door_Close", "Door_Open")
                { Flag = Busy, Rest = -105 }],
            Solid = new(new Vector3(0, 0.6f, 0), new Vector3(1.5f, 1.2f, 1)),
        },
        new(12, "Box", Liftable)
        {
            Draw = Containers.DrawBox, Script = "HeavyBox", Solid = new(new Vector3(0, 0.22f, 0), new Vector3(0.5f, 0.44f, 0.44f)),
        },
        new(24, "DeadTree", Dead, Clicks)
        {
            Reach = 2, Seconds = 1.2, DropGroup = 6, Stand = (new(0, 0, 0.85f), 180), Work = "Hammer", Actor = "Chopping",
            Script = "FelledTree",
            Draw = StreetThings.DrawStump,
            Parts = [new("Trunk", new(0, 0.3f, 0), new(-93, 0, 0), StreetThings.DrawDeadTree, 1.3f, "Thing_Falls_Dull", "")],
            Solid = Solid.Post(0.22f, 1),
        },
        new(32, "Airdrop", Openable, Hold)
        {
            Seconds = 1.2, DropGroup = 14, Stand = (new(0, 0, 0.72f), 180), Draw = Containers.DrawGunBox, Script = "AirdropBox",
            Parts = [new("Lid", new(0, 0.4f, -0.24f), new(-105, 0, 0), Containers.DrawGunBoxLid),
                new("Parachute", default, default, Containers.DrawParachute)],
            Solid = new(new Vector3(0, 0.22f, 0), new Vector3(1.1f, 0.44f, 0.5f)),
        },
        // Containers of the department store.
        new(61, "Counter", Openable, Hold)
        {
            Seconds = 1.2, DropGroup = 11, Stand = (new(0, 0, 0.78f), 180), Draw = StoreThings.DrawCounter,
            Parts = [new("Lid", new(0, 0.96f, -0.3f), new(-75, 0, 0), StoreThings.DrawCounterLid)],
            Solid = new(new Vector3(0, 0.5f, 0), new Vector3(1.8f, 1, 0.64f)),
        },
        new(62, "Vitrine", Openable, Quick)
        {
            Seconds = 1.2, DropGroup = 12, Stand = (new(0, 0, 0.82f), 180), Draw = StoreThings.DrawVitrine,
            Parts = [new("Door", new(-0.5f, 0.6f, 0.26f), new(0, -100, 0), StoreThings.DrawVitrineDoor)],
            Solid = new(new Vector3(0, 1, 0), new Vector3(1.1f, 2, 0.6f)),
        },
        new(63, "Strongbox", Blastable)
        {
            Actor = "Blasting", Seconds = 3, DropGroup = 13, Stand = (new(0, 0, 0.82f), 180), Draw = StoreThings.DrawStrongbox,
            Parts = [new("Door", new(-0.4f, 0.75f, 0.3f), new(0, -105, 0), StoreThings.DrawStrongboxDoor)],
            Solid = new(new Vector3(0, 0.7f, 0), new Vector3(1, 1.4f, 0.64f)),
        },
        new(64, "Locker", Safekeeping)
        {
            Reach = 2.2f, Draw = StoreThings.DrawLocker, Compartments = StoreThings.Compartments,
            Solid = new(new Vector3(0, 1, 0), new Vector3(2.7f, 2, 0.6f)),
        },
        new(65, "FuseBox", Fuses)
        {
            Reach = 1.9f, Draw = StoreThings.DrawFuseBox, Parts = [new("Lever", new(0, 1.35f, 0.2f), new(80, 0, 0), StoreThings.DrawLever)],
        },
        new(66, "SupplyCabinet", Supplying)
        {
            Reach = 1.9f, Supplies = 14, Script = "SupplyPoint", Draw = StoreThings.DrawSupplies,
        },
        new(41, "VendingMachine", Machine)
        {
            Health = 120, DamageStages = [11, 12],
            Guid = "7001", Script = "ShopThing", Reach = 1.9f, Stand = (new(0, 0, 0.95f), 180), Draw = ShopThings.DrawMachine,
            Solid = new(new Vector3(0, 0.95f, 0), new Vector3(0.95f, 1.9f, 0.8f)),
        },
        new(42, "MarketShelf", Shelf)
        {
            Guid = "7002", Script = "ShopThing", Reach = 2, Draw = ShopThings.DrawShelf, Displays = ShopThings.PlacesOnShelf,
            Samples = static s => ShopThings.DrawSamples(s, ShopThings.PlacesOnShelf, ["Cola", "OrangeJuice", "Cereal", "Honey", "Peaches",
                "Loaf", "Apple", "Cheese", "Melon", "Doughnut", "Water", "Soup", "Bananas", "Crisps", "Milk"], Finds.Draw),
            Solid = new(new Vector3(0, 1.05f, 0), new Vector3(2.3f, 2.1f, 0.44f)),
        },
        new(43, "GunWall", Shelf)
        {
            Guid = "7003", Script = "ShopThing", Reach = 2.2f, Draw = ShopThings.DrawGunWall, Displays = ShopThings.PlacesOnWall,
            Samples = static s => ShopThings.DrawSamples(s, ShopThings.PlacesOnWall,
                ["Pistol", "SubmachineGun", "Rifle", "Shotgun", "LongRifle", "Bat"], Props.Weapons.Draw),
        },
        new(44, "FirstAid", Shelf)
        {
            Guid = "7004", Script = "ShopThing", Reach = 2, Draw = ShopThings.DrawFirstAid,
            Solid = new(new Vector3(0, 0.75f, 0), new Vector3(0.8f, 1.5f, 0.5f)),
            Zone = new Node("GunFree", new(0, 1, 4)).With("SphereCollider", ("Radius", 14), ("IsTrigger", true)).With("CityGunFreeZone"),
        },
        new(45, "OrderStand", Shelf)
        {
            Guid = "7005", Script = "ShopThing", Reach = 1.9f, Draw = ShopThings.DrawOrderStand,
            Solid = new(new Vector3(0.32f, 0.55f, 0), new Vector3(1.1f, 1.1f, 0.4f)),
        },
        new(46, "HomeShelf", Shelf)
        {
            Guid = "7006", Script = "ShopThing", Reach = 2, Draw = ShopThings.DrawHomeShelf, Displays = ShopThings.PlacesOnHomeShelf,
            Samples = static s => ShopThings.DrawSamples(s, ShopThings.PlacesOnHomeShelf,
                ["Cushion", "Vase", "DeskLamp", "Clock", "Picture", "Teapot",
                "Candles", "Globe", "Fern", "Gnome", "WateringCan", "Sunflower"], Finds.Draw),
            Solid = new(new Vector3(0, 0.56f, 0), new Vector3(3, 1.12f, 0.42f)),
        },
        .. HomeThings.All(Furniture, Door, Lamp, Device, Bench, Appraising, Telephone),
        .. Pastimes.All(Furniture),
        new(21, "Telescope", Seeing)
        {
            Stand = (new(0, 0, 0.62f), 180), Draw = StreetThings.DrawTelescope, Script = "Telescope", Solid = Solid.Post(0.2f, 1.5f),
        },
        new(26, "BoomGate", Door)
        {
            Reach = 1.9f, Draw = StreetThings.DrawGatePost,
            Parts = [new("Boom", new(0.1f, 1, 0), new(0, 0, 78), StreetThings.DrawBoom, 1.2f)], Solid = Solid.Post(0.2f, 1.1f),
        },
        new(29, "Buoy") { Draw = StreetThings.DrawBuoy },
        new(30, "LemonadeStand")
            { Draw = StreetThings.DrawLemonadeStand, Solid = new(new Vector3(0, 0.46f, 0), new Vector3(1.5f, 0.92f, 0.5f)) },
        new(31, "Easel") { Draw = StreetThings.DrawEasel, Solid = new(new Vector3(0, 0.8f, 0), new Vector3(0.8f, 1.6f, 0.3f)) },
        // The dancer has the body of a person, and so no model here.
        new(25, "Dancer"),
        new(23, "NoticeBoard", Notices)
        {
            Reach = 2.2f, Stand = (new(0, 0, 1), 180), Draw = StreetThings.DrawNoticeBoard, Script = "NoticeBoard",
            Solid = new(new Vector3(0, 0.95f, 0), new Vector3(1.3f, 1.9f, 0.14f)),
        },
        new(27, "CraftFrame")
        {
            Script = "CraftFrame", Draw = StreetThings.DrawCraftFrame,
            Solid = new(new Vector3(1.8f, 1.45f, 0), new Vector3(0.5f, 2.9f, 3.2f)),
        },
        new(22, "CapsuleMachine", Capsules)
        {
            DropGroup = 7, Stand = (new(0, 0, 0.75f), 180), Draw = StreetThings.DrawCapsuleMachine, Script = "CapsuleMachine",
            Parts = [new("Gashapon_Key_Core", new(0, 0.58f, 0.26f), default, StreetThings.DrawKnob)],
            Solid = new(new Vector3(0, 0.75f, 0), new Vector3(0.6f, 1.5f, 0.5f)),
        },
    ];

    /// <summary>A part that turns around its hinge by an angle in degrees while its flag is set, such as a lid or a door.</summary>
    internal sealed record Part(string Name, Vector3 Hinge, Vector3 Turned, Action<Shaper> Draw, float Seconds = 0.35f,
        string Sound = "Door_Open",
        string Back = "Door_Close")
    {
        internal int Flag { get; init; } = Opened;

        /// <summary>Direction in which a door opens, unless somebody stands there; null for parts that always turn the same way.</summary>
        internal Vector3? Away { get; init; }

        /// <summary>Rotation in degrees around x while the flag isn't set.</summary>
        internal float Rest { get; init; }
    }

    /// <summary>Maximum distance in metres at which players can use the thing.</summary>
    internal float Reach { get; init; } = 1.8f;

    /// <summary>
    /// Least number of seconds that a player needs for the thing's timeline and key game. The server refuses faster players.
    /// </summary>
    internal double Seconds { get; init; }

    /// <summary>Name of the animation that players perform while they work at the thing.</summary>
    internal string Work { get; init; } = "Revive";

    /// <summary>Group of rows in the table DropBox from which its content is drawn; 0 if it holds nothing.</summary>
    internal int DropGroup { get; init; }

    /// <summary>Group of rows in the table DropBox from which each player gets something once; 0 for none.</summary>
    internal int Supplies { get; init; }

    /// <summary>
    /// Damage that the thing bears until it is a wreck; it is whole again after <see cref="Pause"/>. 0 for things that can't be damaged.
    /// </summary>
    internal double Health { get; init; }

    /// <summary>Rows of the table DamageStage, in the order of growing damage.</summary>
    internal int[] DamageStages { get; init; } = [];

    /// <summary>Seconds until an emptied or destroyed thing is restored.</summary>
    internal double Pause { get; init; } = 600;

    /// <summary>
    /// Place of the player who uses the thing, and the direction in degrees in which the player looks; null if players stay where they are.
    /// </summary>
    internal (Vector3 Place, float Turn)? Stand { get; init; }

    /// <summary>
    /// Id of the record that describes the thing further, such as the posture of people who sit on it, or a row of the table ShopComp.
    /// </summary>
    internal string Guid { get; init; } = "";

    /// <summary>Name of the component that runs the thing in the game.</summary>
    internal string? Script { get; init; }

    /// <summary>Name of a file in Config/ActorConfig with actions that the thing performs for everybody nearby.</summary>
    internal string? Actor { get; init; }

    internal Action<Shaper>? Draw { get; init; }

    internal Part[] Parts { get; init; } = [];

    internal Solid? Solid { get; init; }

    /// <summary>Places in the thing for items that players put there.</summary>
    internal Vector3[] Compartments { get; init; } = [];

    /// <summary>Places and rotations of the goods that are displayed on the thing, row by row.</summary>
    internal (Vector3 Place, Vector3 Turn)[] Displays { get; init; } = [];

    /// <summary>Draws sample goods, which are shown until the game has received the list of what is on sale.</summary>
    internal Action<Shaper>? Samples { get; init; }

    /// <summary>
    /// Draws the parts that are visible only while the thing is on. <see cref="Running"/> holds the objects that shine, play or sound then.
    /// </summary>
    internal Action<Shaper>? Glow { get; init; }

    internal Node[] Running { get; init; } = [];

    /// <summary>Collider that blocks the way until the thing is open.</summary>
    internal Solid? Barrier { get; init; }

    /// <summary>Trigger around the thing; null if it has none.</summary>
    internal Node? Zone { get; init; }

    /// <summary>Flag by which tables refer to the thing's template, timeline and key game; 0 for things without a mesh.</summary>
    internal int AssetFlag => Draw == null ? 0 : 1038100 + Id;

    internal static ThingKind Of(string name) => Array.Find(All, kind => kind.Name == name)!;
}
