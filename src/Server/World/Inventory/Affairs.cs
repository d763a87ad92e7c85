using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// <summary>
/// What a player's game knows of him besides his goods: whom he can ring up, his job, and his weapon wheel. Contacts, WorldQuests and Weapons
/// change it.
/// </summary>
sealed class Affairs(GameServer server) : Feature(server)
{
    const int FirstWheel = 1;

    readonly Shelf<UserDataProto> shelf = new(server.Database, "affairs");

    internal override void Enter(Citizen citizen) => citizen.Affairs = shelf.Find(citizen.Role.Id) ?? new UserDataProto
        { CommonWheel = new CommonWheelCompProto { WheelList = { new CommonWheelProto { WheelCfgId = FirstWheel } } } };

    /// <summary>Stores the wheel, of which there is no other news.</summary>
    internal override void Leave(Citizen citizen) => Save(citizen);

    internal void Save(Citizen citizen) => shelf.Put(citizen.Role.Id, citizen.Affairs);

    /// <summary>Takes over what was once stored together with the goods.</summary>
    internal void Adopt(ulong role, UserDataProto old)
    {
        if (shelf.Find(role) == null)
            shelf.Put(role, new UserDataProto { CommonWheel = old.CommonWheel, ContactInfo = old.ContactInfo, WorldQuestInfo = old.WorldQuestInfo });
    }
}
