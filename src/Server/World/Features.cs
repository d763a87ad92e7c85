using System.Collections;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>
/// All features, and which of them answers what. They are made in the order of the list, and each step of a frame, of an entry and of a
/// farewell goes through them in this order.
/// </summary>
sealed class Features : IEnumerable<Feature>
{
    readonly Dictionary<Type, Feature> all;
    readonly Dictionary<(ModuleCmd, ushort), Answer> answers;

    internal Features(GameServer server)
    {
        Things things;
        Feature[] list =
        [
            new Appraisals(server),
            new Bags(server),
            new Bank(server),
            // Before Ledger: its first change of goods that an earlier server has stored drops the affairs that were stored with them.
            new Affairs(server),
            // Loads what a player owns. Garages, Hands and Weapons add to it what he gets once, and LootRuns may exchange it.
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
            // Before LootRuns: whoever can't be helped any more dies here, and loses his run in the same frame.
            new FirstAid(server),
            new Follows(server),
            new GameMaster(server),
            new Gang(server),
            new Garages(server),
            new Gifts(server),
            // Puts the welcome gifts into the player's own bag, which LootRuns may then exchange for his luggage.
            new Hands(server),
            new Health(server),
            new Hits(server),
            new Homes(server),
            new Letters(server),
            new Levels(server),
            new Login(server),
            // Before Matchmaking: settles what a player carries, which it can't do once he has been released from the match. Before Trunks
            // and Weapons, too, which need the bag and the trunk that he has in the new scene.
            new LootRuns(server),
            new Matchmaking(server),
            // Before Runs: when a player leaves, his stage is stored while Runs still knows what he plays.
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
            new Stunts(server),
            new Teams(server),
            // Before Workbenches: frees the bench of a player who has walked away, which ends his work there.
            things = new Things(server),
            new Seats(server),
            new Carrying(server),
            // After Things, of which it opens those that were open when the server stopped.
            new GroundFinds(server, things),
            new Throws(server),
            new Trailers(server),
            new Trips(server),
            new Trunks(server),
            new Vehicles(server),
            new Voices(server),
            // After Hands, which makes the record of what he holds. Weapons adds to it what hangs on his belt.
            new Weapons(server),
            new Workbenches(server),
            new WorldQuests(server),
        ];
        all = list.ToDictionary(static feature => feature.GetType());
        answers = all.Values.SelectMany(static feature => feature.Answers).ToDictionary();
    }

    /// Null for what isn't offered yet.
    internal Answer? To(in MessageHeader asked) => answers.GetValueOrDefault(((ModuleCmd)asked.Module, asked.Command));

    internal T Get<T>() where T : Feature => (T)all[typeof(T)];

    public IEnumerator<Feature> GetEnumerator() => all.Values.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
