using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server.Authored;

namespace Veyra.Server.World;

/// <summary>Runs races and deliveries as matches: chooses the vehicles, starts the mission, and puts players back onto the track.</summary>
sealed class Races : Feature
{
    /// <summary>Seconds for which the scene stays after the end.</summary>
    const double Aftermath = 60;

    /// <summary>Seconds after which a player who can't drive on is put back.</summary>
    const double Patience = 3;

    /// <summary>
    /// Seconds after which a player who was put back gets into the new car. Until then, the client can place the player beside it.
    /// </summary>
    const double Boarding = 1;

    /// <summary>Degrees of roll above which a car lies on its side.</summary>
    const float Overturned = 75;

    /// <summary>Speed in metres a second below which a car on its side counts as lying still.</summary>
    const float Still = 1;

    public Races(GameServer server) : base(server)
    {
        Answer(SceneCmd.PlaySelectSelfVehicle, TakeOwn);
        Answer(SceneCmd.PlayRentVehicle, Rent);
    }

    Vehicles Vehicles => Server.Features.Get<Vehicles>();

    internal override Scene? Make(SceneKey key)
    {
        if (Server.Features.Get<Matchmaking>().Find(key.Owner) is not { } match || match.Game.targetSceneId != key.Number
            || MissionOf(match.Game) is not { } mission)
            return null;
        var race = new RaceCity(Universe, key, match, mission, Universe.City.Terrain);
        Vehicles.Park(race, race.IsNearTrack);
        foreach (var (member, place) in match.Camps.SelectMany(static camp => camp).Zip(mission.units))
        {
            var car = Put(race, RideOf(match, member.AccountId), place.position, place.angleBar.Y);
            race.Cars[member.RoleId] = car;
            Vehicles.Reserve(car.Seats[0], member.RoleId);
        }
        return race;
    }

    internal override void Tick(Scene scene)
    {
        if (scene is not RaceCity race)
            return;
        if (!race.HasBegun)
        {
            if (race.People.Count() is > 0 and var count
                && (count >= race.Match.People.Count() || Universe.Now - race.MadeAt > race.Match.WaitLeft))
                Begin(race);
        }
        else if (race.Run is not { Result: null } run)
        {
            race.OverSince ??= Universe.Now;
            foreach (var citizen in race.People)
                if (race.Run?.Players.Find(player => player.Role == citizen.Role.Id) is { } late && late.Citizen != citizen)
                    race.Run.TellEnd(late, citizen);
            if (Universe.Now - race.OverSince > Aftermath || !race.Citizens.Any())
                race.End();
        }
        else
            foreach (var player in run.Players)
                if (player.Citizen is { } citizen)
                    Watch(race, player, citizen);
                // Players who are still loading the city already sit in their cars.
                else if (race.Cars.TryGetValue(player.Role, out var left) && !left.IsRidden)
                    Keep(race, player, left);
    }

    internal override void Forget(Scene scene)
    {
        if (scene is RaceCity race)
            Server.Features.Get<Matchmaking>().End(race.Match);
    }

    /// <summary>Returns the mission of a game; null if the game isn't a race or delivery.</summary>
    internal MissionFile? MissionOf(Dungeon game) => game.gameCfgId == "" ? null
        : Server.Tables.Missions.All.Values.FirstOrDefault(mission => mission.main.Guid == game.gameCfgId);

    /// <summary>Returns the vehicle of a player. A player who has chosen none gets the first rental car, free of charge.</summary>
    internal Ride RideOf(Match match, ulong account)
    {
        if (match.Rides.TryGetValue(account, out var chosen))
            return chosen;
        var rules = Server.Tables.PlayVehicle.GetValueOrDefault(MissionOf(match.Game)?.main.missionProperties.playVehicleCfgId ?? 0);
        var rents = rules?.rentVehicleList ?? [];
        return rents.Select(RentalOf).FirstOrDefault() ?? new Ride(0);
    }

    /// <summary>Returns a rental vehicle, free of charge. Null if the tables don't know it.</summary>
    Ride? RentalOf(int rent) => Server.Tables.VehicleRent.TryGetValue(rent, out var row)
        && Server.Tables.Vehicle.TryGetValue(row.rentVehicleList, out var vehicle)
        ? new Ride(vehicle.vehicleType) { Colors = Dealer.ColorsOf(Server.Tables.VehicleColor.GetValueOrDefault(row.color)) } : null;

    Vehicle Put(RaceCity race, Ride ride, Vector3 place, float turn)
    {
        var car = Vehicles.Put(race, ride.Kind, place, turn, ride.Colors);
        if (ride.Base is { } looks)
            car.Tell(update => update.BaseInfo = looks);
        return car;
    }

    /// <summary>Starts the mission. Players who need longer to load the city join it when they are ready.</summary>
    void Begin(RaceCity race)
    {
        race.HasBegun = true;
        var people = race.People.ToDictionary(static citizen => citizen.Role.Id);
        race.Run = Server.Features.Get<Missions>().Play(race, race.Mission.WithoutUnits(),
            [.. race.Match.Camps.SelectMany((camp, team) => camp.Select(member =>
                new RunPlayer(member.RoleId, member.RoleName ?? "", team) { Citizen = people.GetValueOrDefault(member.RoleId) }))]);
    }

    /// <summary>
    /// Keeps the car of a player who has lost the connection, for as long as the seat is reserved. The others neither see it nor run into
    /// it. A player who returns later gets another one.
    /// </summary>
    void Keep(RaceCity race, RunPlayer player, Vehicle car)
    {
        car.OnlyFor ??= new HashSet<ulong> { player.Role };
        if (!player.IsMissed(Universe.Now))
        {
            race.Cars.Remove(player.Role);
            race.Entities.Remove(car);
        }
    }

    /// <summary>
    /// Puts a player back onto the track after dying, wrecking the car or turning it over. A player who has left an intact car is put back
    /// into it.
    /// </summary>
    void Watch(RaceCity race, RunPlayer player, Citizen citizen)
    {
        var car = citizen.Seat?.Vehicle ?? race.Cars.GetValueOrDefault(player.Role);
        car?.OnlyFor = null;
        var isWrecked = citizen.Vitals.IsDead || car == null || car.IsGone || car.IsDead
            || MathF.Abs(MathF.IEEERemainder(car.Turn.Z, 360)) > Overturned && car.Speed.Length() < Still;
        if (!isWrecked && citizen.Seat != null)
            race.Stranded.Remove(player.Role);
        else if (!race.Stranded.TryGetValue(player.Role, out var since))
            race.Stranded[player.Role] = Universe.Now;
        else if (Universe.Now - since > Patience)
        {
            race.Stranded.Remove(player.Role);
            if (!isWrecked && !car!.Seats[0].IsTaken)
            {
                car.Seats[0].Take(citizen);
                return;
            }
            var (place, turn) = WayBack(race, player, citizen, car);
            PutBack(race, player, citizen, place, turn);
        }
    }

    /// <summary>
    /// Returns the place where a player continues: at the last gate of a race, or for deliveries on the spot, unless that is under water.
    /// </summary>
    static (Vector3 Place, float Turn) WayBack(RaceCity race, RunPlayer player, Citizen citizen, Vehicle? car)
    {
        var start = (race.Mission.units[0].position, race.Mission.units[0].angleBar.Y);
        if (race.Run!.Stages.SelectMany(static stage => stage.Goals).OfType<Race>().FirstOrDefault() is { } track)
            return track.LastOf(player) ?? start;
        var (place, turn) = car is { IsGone: false } ? (car.Place, car.Turn.Y) : (citizen.Role.Place, citizen.Role.Turn.Y);
        return place.Y > 0 ? (place, turn) : start;
    }

    void PutBack(RaceCity race, RunPlayer player, Citizen citizen, Vector3 place, float turn)
    {
        if (race.Cars.Remove(player.Role, out var old) && !old.IsGone)
            race.Entities.Remove(old);
        var car = race.Cars[player.Role] = Put(race, RideOf(race.Match, citizen.Role.AccountId), place, turn);
        player.HasDied = false;
        if (citizen.Vitals.IsDead)
            citizen.Vitals.Heal();
        var free = car.Beside(place).FirstOrDefault(race.IsFree, place);
        citizen.Session.Push(SceneCmd.TeleportToPointNtf, race.Teleport(citizen, free, new Vector3(0, turn, 0)));
        race.Stranded[player.Role] = Universe.Now - Patience + Boarding;
    }

    NullRes TakeOwn(Citizen citizen, PlaySelectSelfVehicleReq request)
    {
        var (match, rules) = RulesFor(citizen, request.PlayVehicleId);
        if (citizen.Goods.FindVehicle(request.TargetVehicleId) is not { } own)
            throw new RefusedException("The player doesn't own this vehicle.", Refusal.OthersThing);
        if (own.IsWreck)
            throw new RefusedException("The vehicle is a wreck.", Refusal.Wrecked);
        if (!Server.Tables.VehicleBase.TryGetValue(own.Kind, out var kind)
            || rules.limitVehicleType.Count > 0 && !rules.limitVehicleType.Contains(kind.vechicleType))
            throw new RefusedException("This kind of vehicle isn't allowed in the race.", Refusal.DoesntFit);
        match.Rides[citizen.Role.AccountId] = new Ride(kind.id, GoodsMessages.Write(own).BaseInfo);
        return new NullRes();
    }

    /// <summary>Rents a vehicle, which is paid for when the match begins.</summary>
    NullRes Rent(Citizen citizen, PlayRentVehicleReq request)
    {
        var (match, rules) = RulesFor(citizen, request.PlayVehicleId);
        if (!rules.rentVehicleList.Contains(request.RentVehicle) || RentalOf(request.RentVehicle) is not { } rental)
            throw new RefusedException("This vehicle can't be rented for the race.", Refusal.NotOffered);
        var price = Server.Tables.Cost.GetValueOrDefault(Server.Tables.VehicleRent[request.RentVehicle].price);
        if (price != null && !citizen.Goods.CanPay([.. Server.Features.Get<Matchmaking>().CostOf(match.Game), price]))
            throw new RefusedException("The player doesn't have enough money.", Refusal.TooLittleMoney);
        match.Rides[citizen.Role.AccountId] = rental with { Rent = price };
        return new NullRes();
    }

    (Match Match, PlayVehicle Rules) RulesFor(Citizen citizen, int play) =>
        Server.Features.Get<Matchmaking>().Of(citizen.Role.AccountId) is { HasBegun: false } match
        && MissionOf(match.Game)?.main.missionProperties.playVehicleCfgId == play
        && Server.Tables.PlayVehicle.TryGetValue(play, out var rules)
        ? (match, rules) : throw new RefusedException("The player isn't preparing for this race.", Refusal.NotOffered);
}
