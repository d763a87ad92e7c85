using System.Globalization;
using System.Text;
using Core.Ways;

namespace City.Neighbours;

/// <summary>Writes the tables of the neighbours for the game and its server.</summary>
public static class NeighbourTables
{
    static readonly int dog = Cast.Everybody.Length + 1, pigeon = dog + 1;

    /// <summary>Returns the rows of the table Npc. <paramref name="parts"/> are the rows of AvatarPart: id, slot, model and body.</summary>
    public static string People(IReadOnlyList<(int Id, string Slot, string Model, int Gender)> parts)
    {
        var rows = new StringBuilder("id,name,chatterLevel,trafficGnerateType,tag,behaviorType,baseHealth,monsterConfig,isHumanoid,"
            + "monsterAppearance,suitList,fastReflexList,weaponList,specialIdle\n");
        foreach (var (person, number) in Cast.Everybody.Select(static (person, number) => (person, number)))
        {
            var chatter = person.Temper switch { Temper.Shy => 0.4f, Temper.Tough => 0.6f, _ => 0.9f };
            var kind = person.Habit switch
                { Habit.Walks => "MoveNpc", Habit.Stands => "StandNpc", Habit.Drives => "DriverNpc", _ => "SitNpc" };
            var idle = person.Idle == "" ? "" : $"Animation/Transitions/Npc/{(person.IsWoman ? "Female" : "Male")}/{person.Idle}.asset";
            rows.Append(CultureInfo.InvariantCulture,
                $"{number + 1},{person.Name},{chatter},{kind},{(person.IsWoman ? 2 : 1)},{(int)person.Temper},{person.Health},1,true,"
                + $"{(person.IsWoman ? 2 : 1)},"
                + $"{string.Join('|', Looks(person, number, parts))},1|2|3|4|5|6|7|8|9|10|11|12{(person.IsStrong ? "|13" : "")},"
                + $"{person.Likes},{idle}\n");
        }
        rows.Append(CultureInfo.InvariantCulture,
            $"{dog},Dog,0,MoveNpc,3,1,40,1,false,3,,,,\n{pigeon},Pigeon,0,StandNpc,4,0,5,1,false,4,,,,\n");
        return rows.ToString();
    }

    /// <summary>Returns the rows of the table Dancer. Prices are rows of the table Cost.</summary>
    public static string Dancers()
    {
        const int first = 31;
        var rows = new StringBuilder("id,npcId,tippingCost,tippingFavor,tippingPoseId,favorMax,favorThreshold,vipPrice,name,workDay\n");
        foreach (var ((who, days), number) in Cast.Dancers.Select(static (dancer, number) => (dancer, number)))
            rows.Append(CultureInfo.InvariantCulture,
                $"{first + number},{Cast.RowOf(who)},20|80,5|25,1|2,"
                + $"100,40,180,{who.Name},{days}\n");
        return rows.ToString();
    }

    /// <summary>
    /// Returns the rows of the table InitNpc, the paths of walking neighbours, and the places at which people take cover.
    /// </summary>
    public static (string Rows, byte[] Lanes, string Covers) Homes(int size)
    {
        var city = CityPlan.Make(size);
        var lanes = Neighbours.Homes.Lanes(city);
        var rows = new StringBuilder("id,sceneId,position,rotation,rebornTime,npcId\n");
        var arrival = Maps.CityMap.ArrivalPlace(city.Streets).Place;
        var homes = Neighbours.Homes.Find(city, lanes, arrival);
        foreach (var ((place, turn), number) in homes.Select(static (home, number) => (home, number)))
            rows.Append(CultureInfo.InvariantCulture,
                $"{number + 1},1,{place.X:0.##} {place.Y:0.##} {place.Z:0.##},0 {turn:0.#} 0,60,{Cast.RowOf(Cast.All[number])}\n");
        var last = Cast.All.Length;
        foreach (var owner in new[] { "Celia", "Nuno" })
            Add(homes[Array.FindIndex(Cast.All, person => person.Name == owner)].Place, 0, dog);
        foreach (var (place, turn) in Neighbours.Homes.Flocks(city, arrival))
            Add(place, turn, pigeon);
        return (rows.ToString(), PedWpLane.WriteAll(lanes), Covers.Find(city));

        void Add(Vector3 place, float turn, int who) => rows.Append(CultureInfo.InvariantCulture,
            $"{++last},1,{place.X:0.##} {place.Y:0.##} {place.Z:0.##},0 {turn:0.#} 0,60,{who}\n");
    }

    /// <summary>
    /// Returns the rows of AvatarPart that a neighbour wears. Colours and faces are random, but always the same for the same neighbour.
    /// </summary>
    static IEnumerable<int> Looks(Neighbour person, int number, IReadOnlyList<(int Id, string Slot, string Model, int Gender)> parts)
    {
        var random = Seeds.For(number, 71);
        var (gender, figure) = person.IsWoman ? (2, "Woman") : (1, "Man");
        foreach (var piece in person.Clothes.Split(' '))
            yield return Any(part => part.Model == $"People/{figure}/{piece}.mesh");
        foreach (var slot in new[] { "NewTop", "NewBottom", "NewEye", "NewEyeBrow", "NewNose", "NewMouth", "SkinColor" })
            yield return Any(part => part.Slot == slot && (part.Gender == 0 || part.Gender == gender));
        // The last two hair colours are only for players.
        yield return parts.Where(static part => part.Slot == "HairPrimaryColor").ElementAt(random.Next(6)).Id;

        int Any(Func<(int Id, string Slot, string Model, int Gender), bool> isIt)
        {
            var found = parts.Where(isIt).ToArray();
            return found[random.Next(found.Length)].Id;
        }
    }
}
