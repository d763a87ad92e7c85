using System.Text.Json;
using Core.Ways;
using Veyra.Config;

namespace Veyra.Server;

/// <summary>Reads the tables and lists that the builder has put beside the packages.</summary>
sealed class Tables(string folder)
{
    readonly Dictionary<string, Terrain> terrains = [];

    internal Dictionary<int, RespawnPoints> RespawnPoints { get; } =
        Config.RespawnPoints.LoadCfg(Read(folder, Config.RespawnPoints.GetFileName()));

    /// <summary>Where new players arrive, by scene.</summary>
    internal Dictionary<int, SpawnPoints> SpawnPoints { get; } =
        Config.SpawnPoints.LoadCfg(Read(folder, Config.SpawnPoints.GetFileName()));

    internal Dictionary<int, AvatarPart> AvatarPart { get; } =
        Config.AvatarPart.LoadCfg(Read(folder, Config.AvatarPart.GetFileName()));

    /// <summary>The skills of players, by the number of their attribute.</summary>
    internal Dictionary<int, GrowthAttribute> GrowthAttribute { get; } =
        Config.GrowthAttribute.LoadCfg(Read(folder, Config.GrowthAttribute.GetFileName()));

    /// <summary>Settings of the slots for clothes, by slot number.</summary>
    internal Dictionary<int, AvatarPartCfg> AvatarPartCfg { get; } =
        Config.AvatarPartCfg.LoadCfg(Read(folder, Config.AvatarPartCfg.GetFileName()));

    internal Dictionary<int, Item> Item { get; } = Config.Item.LoadCfg(Read(folder, Config.Item.GetFileName()));

    internal Dictionary<int, Weapon> Weapon { get; } = Config.Weapon.LoadCfg(Read(folder, Config.Weapon.GetFileName()));

    internal Dictionary<int, Gun> Gun { get; } = Config.Gun.LoadCfg(Read(folder, Config.Gun.GetFileName()));

    internal Dictionary<int, GunFeature> GunFeature { get; } = Config.GunFeature.LoadCfg(Read(folder, Config.GunFeature.GetFileName()));

    internal Dictionary<int, AppendixTemplate> AppendixTemplate { get; } =
        Config.AppendixTemplate.LoadCfg(Read(folder, Config.AppendixTemplate.GetFileName()));

    internal Dictionary<int, GunAppendix> GunAppendix { get; } = Config.GunAppendix.LoadCfg(Read(folder, Config.GunAppendix.GetFileName()));

    internal Dictionary<int, WeaponAppendixFunc> WeaponAppendixFunc { get; } =
        Config.WeaponAppendixFunc.LoadCfg(Read(folder, Config.WeaponAppendixFunc.GetFileName()));

    internal Dictionary<int, QuickActionSlot> QuickActionSlot { get; } =
        Config.QuickActionSlot.LoadCfg(Read(folder, Config.QuickActionSlot.GetFileName()));

    internal Dictionary<int, ShopGood> ShopGood { get; } = Config.ShopGood.LoadCfg(Read(folder, Config.ShopGood.GetFileName()));

    internal Dictionary<int, Shop> Shop { get; } = Config.Shop.LoadCfg(Read(folder, Config.Shop.GetFileName()));

    /// <summary>
    /// The shops of usable things, by row number. The Guid of a <see cref="ThingKind"/> that sells goods is the number of its row.
    /// </summary>
    internal Dictionary<int, ShopComp> ShopComp { get; } = Config.ShopComp.LoadCfg(Read(folder, Config.ShopComp.GetFileName()));

    internal Dictionary<int, VehicleShop> VehicleShop { get; } = Config.VehicleShop.LoadCfg(Read(folder, Config.VehicleShop.GetFileName()));

    internal Dictionary<int, VehicleProduct> VehicleProduct { get; } =
        Config.VehicleProduct.LoadCfg(Read(folder, Config.VehicleProduct.GetFileName()));

    internal Dictionary<int, VehicleColor> VehicleColor { get; } =
        Config.VehicleColor.LoadCfg(Read(folder, Config.VehicleColor.GetFileName()));

    /// <summary>Where customers of the city's shops stand.</summary>
    internal ShopPlace[] ShopPlaces { get; } = ReadList<ShopPlace>(folder, "ShopPlaces.json");

    internal Dictionary<int, Cost> Cost { get; } = Config.Cost.LoadCfg(Read(folder, Config.Cost.GetFileName()));

    internal Dictionary<int, Dancer> Dancer { get; } = Config.Dancer.LoadCfg(Read(folder, Config.Dancer.GetFileName()));

    internal Dictionary<int, DanceQTE> DanceQTE { get; } = Config.DanceQTE.LoadCfg(Read(folder, Config.DanceQTE.GetFileName()));

    internal Dictionary<int, Contact> Contact { get; } = Config.Contact.LoadCfg(Read(folder, Config.Contact.GetFileName()));

    internal Dictionary<int, PhoneBookDialog> PhoneBookDialog { get; } =
        Config.PhoneBookDialog.LoadCfg(Read(folder, Config.PhoneBookDialog.GetFileName()));

    internal Dictionary<int, PhoneBookPerson> PhoneBookPerson { get; } =
        Config.PhoneBookPerson.LoadCfg(Read(folder, Config.PhoneBookPerson.GetFileName()));

    internal Dictionary<int, StaticLocation> StaticLocation { get; } =
        Config.StaticLocation.LoadCfg(Read(folder, Config.StaticLocation.GetFileName()));

    internal Dictionary<int, VoiceActionRule> VoiceActionRule { get; } =
        Config.VoiceActionRule.LoadCfg(Read(folder, Config.VoiceActionRule.GetFileName()));

    internal Dictionary<int, VehicleBase> VehicleBase { get; } = Config.VehicleBase.LoadCfg(Read(folder, Config.VehicleBase.GetFileName()));

    internal Dictionary<int, Vehicle> Vehicle { get; } = Config.Vehicle.LoadCfg(Read(folder, Config.Vehicle.GetFileName()));

    internal Dictionary<int, VehicleAppendix> VehicleAppendix { get; } =
        Config.VehicleAppendix.LoadCfg(Read(folder, Config.VehicleAppendix.GetFileName()));

    /// <summary>Radio stations for vehicles.</summary>
    internal Dictionary<int, AudioRadio> AudioRadio { get; } = Config.AudioRadio.LoadCfg(Read(folder, Config.AudioRadio.GetFileName()));

    internal Dictionary<int, House> House { get; } = Config.House.LoadCfg(Read(folder, Config.House.GetFileName()));

    internal Dictionary<int, Teleport> Teleport { get; } = Config.Teleport.LoadCfg(Read(folder, Config.Teleport.GetFileName()));

    /// <summary>Lifts in houses of the city. Each row leads from a cabin to the place before the other one.</summary>
    internal Dictionary<int, ClientTp> ClientTp { get; } = Config.ClientTp.LoadCfg(Read(folder, Config.ClientTp.GetFileName()));

    internal Dictionary<int, Garage> Garage { get; } = Config.Garage.LoadCfg(Read(folder, Config.Garage.GetFileName()));

    internal Dictionary<int, GarageSpot> GarageSpot { get; } = Config.GarageSpot.LoadCfg(Read(folder, Config.GarageSpot.GetFileName()));

    internal Setting Setting { get; } =
        Read(folder, Config.Setting.GetFileName()) is { Length: > 0 } setting && Config.Setting.LoadCfg(setting) is { } set ? set : new();

    /// <summary>Settings of the client, of which the server uses some durations.</summary>
    internal ClientSetting ClientSetting { get; } =
            Read(folder, Config.ClientSetting.GetFileName()) is { Length: > 0 } times && Config.ClientSetting.LoadCfg(times) is { } known
                ? known : new();

    /// <summary>Free places at kerbs, where no parked car stands.</summary>
    internal Kerb[] Kerbs { get; } = ReadList<Kerb>(folder, "Kerbs.json");

    internal Dictionary<int, VehiclePart> VehiclePart { get; } = Config.VehiclePart.LoadCfg(Read(folder, Config.VehiclePart.GetFileName()));

    internal Dictionary<int, DamageStage> DamageStage { get; } = Config.DamageStage.LoadCfg(Read(folder, Config.DamageStage.GetFileName()));

    internal Dictionary<int, CrashEvent> CrashEvent { get; } = Config.CrashEvent.LoadCfg(Read(folder, Config.CrashEvent.GetFileName()));

    internal Dictionary<int, Npc> Npc { get; } = Config.Npc.LoadCfg(Read(folder, Config.Npc.GetFileName()));

    /// <summary>The neighbours and where they live.</summary>
    internal Dictionary<int, InitNpc> InitNpc { get; } = Config.InitNpc.LoadCfg(Read(folder, Config.InitNpc.GetFileName()));

    internal Dictionary<int, InitMonster> InitMonster { get; } = Config.InitMonster.LoadCfg(Read(folder, Config.InitMonster.GetFileName()));

    /// <summary>Closed footpaths round the blocks, by number.</summary>
    internal Dictionary<int, PedWpLane> WalkLanes { get; } =
        Read(folder, "walk_traffic.json") is { Length: > 0 } lanes ? PedWpLane.ReadAll(lanes) : [];

    /// <summary>Returns the terrain of a scene by the builder's name for it. Cached: scenes of the same kind share one.</summary>
    internal Terrain TerrainOf(string scene)
    {
        lock (terrains)
            return terrains.TryGetValue(scene, out var known) ? known : terrains[scene] = new Terrain(
                Read(folder, scene + ".ways") is { Length: > 0 } ways ? WayGround.ReadAll(ways) : [],
                new SolidSight(Read(folder, scene + ".solids") is { Length: > 0 } solids ? SolidList.Read(solids) : new(0, 0, 0, 0)),
                ReadList<Cover>(folder, scene + ".covers"));
    }

    /// <summary>The gang members who guard the yard.</summary>
    internal Post[] Posts { get; } = ReadList<Post>(folder, "Posts.json");

    /// <summary>Parked cars of a new city. Afterwards the server keeps track of them itself.</summary>
    internal Standing[] Standing { get; } = ReadList<Standing>(folder, "Standing.json");

    internal Dictionary<int, ItemBase> ItemBase { get; } = Config.ItemBase.LoadCfg(Read(folder, Config.ItemBase.GetFileName()));

    /// <summary>Attributes of items, by item and then by flag.</summary>
    internal Dictionary<int, Dictionary<int, double>> ItemBaseAttribute { get; } =
        ConfigLoader.LoadCfgAttributeMap(Read(folder, "attribute_itembase.bytes"));

    internal Dictionary<int, DropBox> DropBox { get; } = Config.DropBox.LoadCfg(Read(folder, Config.DropBox.GetFileName()));

    internal Dictionary<int, InteractContextMapping> InteractContextMapping { get; } =
        Config.InteractContextMapping.LoadCfg(Read(folder, Config.InteractContextMapping.GetFileName()));

    internal Dictionary<int, CommandDisplayInfo> CommandDisplayInfo { get; } =
        Config.CommandDisplayInfo.LoadCfg(Read(folder, Config.CommandDisplayInfo.GetFileName()));

    internal Dictionary<int, CutScene> CutScene { get; } = Config.CutScene.LoadCfg(Read(folder, Config.CutScene.GetFileName()));

    internal Dictionary<int, WorldQuest> WorldQuest { get; } = Config.WorldQuest.LoadCfg(Read(folder, Config.WorldQuest.GetFileName()));

    internal Dictionary<int, DeliveryPizza> DeliveryPizza { get; } =
        Config.DeliveryPizza.LoadCfg(Read(folder, Config.DeliveryPizza.GetFileName()));

    internal Dictionary<int, DeliverPizzaPosition> DeliverPizzaPosition { get; } =
        Config.DeliverPizzaPosition.LoadCfg(Read(folder, Config.DeliverPizzaPosition.GetFileName()));

    internal Dictionary<int, RoleLv> RoleLv { get; } = Config.RoleLv.LoadCfg(Read(folder, Config.RoleLv.GetFileName()));

    internal World.MissionBook Missions { get; } = new(Path.Combine(folder, "Missions.json"));

    /// <summary>Kinds of things that players can use.</summary>
    internal ThingKind[] ThingKinds { get; } = ReadList<ThingKind>(folder, "ThingKinds.json");

    /// <summary>Products of the workbench.</summary>
    internal Recipe[] Recipes { get; } = ReadList<Recipe>(folder, "Recipes.json");

    internal Ground Ground { get; } = new(Read(folder, "Ground.bytes"));

    /// <summary>
    /// Returns the usable things of the city. Leaves out those at street level that nobody can reach on foot, since they would be offered
    /// through a wall. Things higher up are reached by lifts.
    /// </summary>
    internal ThingPlace[] FindThings()
    {
        const float before = 0.8f, arm = 1, street = 3;
        var ground = TerrainOf("City");
        return [.. ReadList<ThingPlace>(folder, "Things.json").Where(thing => thing.Y > street
            || MathF.SinCos(thing.Turn * MathF.PI / 180) is var (sin, cos)
            && ground.IsWalkedNear(new Vector3(thing.X + sin * before, thing.Y, thing.Z + cos * before), arm))];
    }

    /// <summary>Usable things of each home.</summary>
    internal ThingPlace[] HomeThings { get; } = ReadList<ThingPlace>(folder, "HomeThings.json");

    internal ThingPlace[] ThingsIn(string scene) => ReadList<ThingPlace>(folder, $"{scene}Things.json");

    internal World.GuardRound[] GuardsIn(string scene) => ReadList<World.GuardRound>(folder, $"{scene}Guards.json");

    /// <summary>Matches, and the game that is played in each.</summary>
    internal Dictionary<int, Dungeon> Dungeon { get; } = Config.Dungeon.LoadCfg(Read(folder, Config.Dungeon.GetFileName()));

    /// <summary>Vehicles that are allowed or lent in matches.</summary>
    internal Dictionary<int, PlayVehicle> PlayVehicle { get; } = Config.PlayVehicle.LoadCfg(Read(folder, Config.PlayVehicle.GetFileName()));

    internal Dictionary<int, VehicleRent> VehicleRent { get; } = Config.VehicleRent.LoadCfg(Read(folder, Config.VehicleRent.GetFileName()));

    internal Dictionary<int, TreasureHuntPlay> TreasureHuntPlay { get; } =
        Config.TreasureHuntPlay.LoadCfg(Read(folder, Config.TreasureHuntPlay.GetFileName()));

    internal Dictionary<int, TreasureFloor> TreasureFloor { get; } =
        Config.TreasureFloor.LoadCfg(Read(folder, Config.TreasureFloor.GetFileName()));

    internal Dictionary<int, TreasureInterfere> TreasureInterfere { get; } =
        Config.TreasureInterfere.LoadCfg(Read(folder, Config.TreasureInterfere.GetFileName()));

    internal Dictionary<int, BackpackInit> BackpackInit { get; } =
        Config.BackpackInit.LoadCfg(Read(folder, Config.BackpackInit.GetFileName()));

    static T[] ReadList<T>(string folder, string name) =>
        Read(folder, name) is { Length: > 0 } list ? JsonSerializer.Deserialize<T[]>(list)! : [];

    /// <summary>Returns an empty array, and logs a warning, if the file is missing.</summary>
    static byte[] Read(string folder, string name)
    {
        var file = Path.Combine(folder, name);
        if (File.Exists(file))
            return File.ReadAllBytes(file);
        Log.Warning($"The table {file} is missing.");
        return [];
    }
}
