/*
 * Turns events into phone calls and new contacts, by the rows of the phone book tables. Happened
 * is the centre: it queues a matching call in coming and introduces matching people at once. Tick
 * rings the player when a call is due, and the client's Finish records the call and raises an
 * event of its own, so one call can lead to the next. The queue has no lock of its own, so whoever
 * calls Happened must hold Universe.Door.
 */
using Veyra.Config;
using Veyra.Protocol;
using static Veyra.Config.ConfigEnum;

namespace Veyra.Server.World;

/// Whom players can ring up, and who rings them up when something has happened. Nobody calls twice about the same thing.
sealed class Contacts : Feature
{
    /// Calls that he has had go by numbers below this one among the gifts.
    const int CallsAsGifts = -1000;

    /// In frames: so often it is asked whether somebody has become rich.
    const int MoneyInterval = 150;

    /// <summary>
    /// Due is in the time of Universe.Now. The queue is held in memory alone; what lasts is the
    /// mark that Finish leaves among the gifts.
    /// </summary>
    readonly List<(double Due, Citizen Whom, PhoneBookDialog Call)> coming = [];
    int frame;

    public Contacts(GameServer server) : base(server) => Answer(SceneCmd.NpcPhoneCallFinish, Finish);

    /// Something that people may ring him up for, or ask him to ring them up.
    internal void Happened(Citizen citizen, PhoneBookTriggerEvent what, params int[] about)
    {
        // Takes the first row that fits, so an event brings at most one call. Rows already heard
        // are passed over, which lets a later row have its turn. The numbers must agree in count
        // and order.
        var call = Server.Tables.PhoneBookDialog.Values.FirstOrDefault(row => row.triggerEvent == what && row.eventParam.SequenceEqual(about)
            && Holds(citizen, row.condition, row.conditionParam) && !HasHad(citizen, row));
        // MoneyTo is raised again and again, so a call still waiting out its delay would otherwise
        // be queued once more each time.
        if (call != null && !coming.Exists(one => one.Whom == citizen && one.Call == call))
            coming.Add((Universe.Now + call.delay, citizen, call));
        foreach (var person in Server.Tables.PhoneBookPerson.Values)
            if (person.triggerEvent == what && person.eventParam.SequenceEqual(about) && Holds(citizen, person.condition, person.conditionParam))
                Introduce(citizen, person.id);
    }

    internal bool Knows(Citizen citizen, int contact) =>
        citizen.Belongings.ContactInfo?.ContactInfo.Exists(one => one.ContactId == contact) == true;

    internal override void Enter(Citizen citizen)
    {
        // Introduce relies on this list being there. Drivers are then added for everybody, without
        // an event.
        citizen.Belongings.ContactInfo ??= new ContactProto();
        foreach (var row in Server.Tables.Contact.Values)
            if (row.contactType == ContactType.CarDriver && !Knows(citizen, row.id))
                citizen.Belongings.ContactInfo.ContactInfo.Add(new ContactInfoProto { ContactId = row.id });
        // Enter runs without the lock, but Happened changes the queue that Tick reads.
        lock (Universe.Door)
            Happened(citizen, PhoneBookTriggerEvent.FirstTimeGame, 0);
    }

    /// <summary>
    /// Drops calls that haven't rung yet. They aren't marked as heard, so a later event can bring
    /// them again.
    /// </summary>
    internal override void Leave(Citizen citizen) => coming.RemoveAll(one => one.Whom == citizen);

    internal override void Tick()
    {
        // At 30 frames a second, 150 frames are five seconds.
        if (++frame % MoneyInterval == 0)
            foreach (var citizen in Universe.Citizens.Where(static citizen => citizen.IsLoaded).ToArray())
                Happened(citizen, PhoneBookTriggerEvent.MoneyTo, 0);
        // Runs backwards because RemoveAt shifts the entries behind it. A call that falls due
        // while the player is dead or still loading stays queued and rings afterwards.
        for (var i = coming.Count - 1; i >= 0; i--)
            if (coming[i] is var (due, whom, call) && due <= Universe.Now && whom is { IsLoaded: true, Vitals.IsDead: false })
            {
                coming.RemoveAt(i);
                whom.Session.Push(SceneCmd.NpcPhoneCall, new NpcPhoneCallNotify { CallId = call.id });
            }
    }

    /// He has heard all of it, or enough.
    void Finish(Citizen citizen, NpcPhoneCallFinishNotify told)
    {
        // The number comes from the client: an unknown one is ignored, and so is a second report
        // of a call already marked, which would raise its event again.
        if (!Server.Tables.PhoneBookDialog.TryGetValue(told.CallId, out var call) || HasHad(citizen, call))
            return;
        // Call 7 is stored as gift -1007. Repeatable calls leave no mark, so HasHad stays false
        // and they can come again.
        if (!call.repeat)
            Server.Features.Get<Gifts>().Give(citizen, CallsAsGifts - call.id, static () => true);
        Happened(citizen, PhoneBookTriggerEvent.CallOrAnswerPhone, call.id);
    }

    void Introduce(Citizen citizen, int contact)
    {
        if (Knows(citizen, contact) || !Server.Tables.Contact.ContainsKey(contact))
            return;
        // Adds before saving and pushing, since both use the whole list and not just the new
        // entry.
        citizen.Belongings.ContactInfo!.ContactInfo.Add(new ContactInfoProto { ContactId = contact });
        Server.Features.Get<Belongings>().Save(citizen);
        citizen.Session.Push(SceneCmd.UpdateUserData, new UserDataProto { ContactInfo = citizen.Belongings.ContactInfo });
    }

    bool HasHad(Citizen citizen, PhoneBookDialog call) => Server.Features.Get<Gifts>().HasHad(citizen, CallsAsGifts - call.id);

    /// <summary>
    /// A player without a vehicle or house list owns none. For money, both bounds count: with 500
    /// and 1000, a quantity of 50000 gives 500 and holds. Conditions not named here hold for
    /// everybody.
    /// </summary>
    static bool Holds(Citizen citizen, PhoneBookTriggerCondition condition, List<int> about) => condition switch
    {
        PhoneBookTriggerCondition.OwnVehicle =>
            citizen.Belongings.VehicleInfo?.VehicleList.Exists(own => own.BaseInfo?.VehicleBaseId == about[0]) == true,
        PhoneBookTriggerCondition.OwnPlot => citizen.Belongings.ResidenceInfo?.HouseList.Exists(own => own.HouseId == about[0]) == true,
        PhoneBookTriggerCondition.MoneyIn => Belongings.PurseOf(citizen, MoneyType.Cash).Quantity / 100 is var money && money >= about[0] && money <= about[1],
        _ => true,
    };
}
