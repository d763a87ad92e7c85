using System.Collections;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>
/// Creates all features, and finds the one that answers a message. Frames, entries and departures call the features in the order of this
/// list.
/// </summary>
sealed class Features : IEnumerable<Feature>
{
    readonly Feature[] all;
    readonly Dictionary<Type, Feature> byType;
    readonly Dictionary<(ModuleCmd, ushort), Answer> answers;

    internal Features(GameServer server)
    {
        Things things;
        all =
        [
            new Appraisals(server),
            new Bags(server),
            new Bank(server),
            // Before Ledger: earlier servers stored affairs in the same message as goods, and the first change of the goods overwrites it.
            new Affairs(server),
            // Loads what a player owns. Garages, Hands and Weapons add the gifts that each player gets once; LootRuns may replace the bag.
            new Ledger(server),
            new Blows(server),
            new Capsules(server),
            new Chats(server),
            new Chauffeurs(server),
            new Clothes(server),
            new Clubs(server),
            new Contacts(server),
            new Crashes(server),
            new Dealer(server),
            // Before LootRuns: a player who can no longer be revived dies here, and loses the run in the same frame.
            new FirstAid(server),
            new Follows(server),
            new GameMaster(server),
            new Gang(server),
            new Garages(server),
            new Gifts(server),
            // Puts the welcome gifts into the player's own bag, before LootRuns may replace it with the luggage of a run.
            new Hands(server),
            new Health(server),
            new Hits(server),
            new Homes(server),
            new Letters(server),
            new Levels(server),
            new Login(server),
            // Must come before Matchmaking, which releases the player from the match: what the player carries is settled before that. Must
            // also come before Trunks and Weapons, which need the bag and trunk of the new scene.
            new LootRuns(server),
            new Matchmaking(server),
            // Before Runs: when a player leaves, the mission stage is stored while Runs still knows it.
            new Missions(server),
            new Moves(server),
            new Neighbours(server),
            new Pages(server),
            new PassiveMode(server),
            new People(server),
            new Races(server),
            new Repairs(server),
            new Roles(server),
            new Runs(server),
            new Scenes(server),
            new Shops(server),
            new Skills(server),
            new Stunts(server),
            new Teams(server),
            // Before Workbenches: frees the bench of a player who has walked away, which ends the work there.
            things = new Things(server),
            new Seats(server),
            new Carrying(server),
            // After Things: opens the crates that were open when the server stopped.
            new GroundFinds(server, things),
            new Throws(server),
            new Trailers(server),
            new Trips(server),
            new Trunks(server),
            new Vehicles(server),
            new Voices(server),
            new WantedList(server),
            // After Hands, which creates the record of held things. Weapons adds those on the belt.
            new Weapons(server),
            new Workbenches(server),
            new WorldQuests(server),
        ];
        byType = all.ToDictionary(static feature => feature.GetType());
        answers = all.SelectMany(static feature => feature.Answers).ToDictionary();
    }

    /// <summary>Returns null if no feature answers this message.</summary>
    internal Answer? To(in MessageHeader asked) => answers.GetValueOrDefault(((ModuleCmd)asked.Module, asked.Command));

    internal T Get<T>() where T : Feature => (T)byType[typeof(T)];

    public IEnumerator<Feature> GetEnumerator() => ((IEnumerable<Feature>)all).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
