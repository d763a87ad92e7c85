using Veyra.Config;
using Veyra.Protocol;
using static Veyra.Config.ConfigEnum;

namespace Veyra.Server.World;

/// <summary>Manages the people whom players can call, and calls players when something has happened. Most calls come only once.</summary>
sealed class Contacts : Feature
{
    /// <summary>
    /// Offset for storing calls in the list of gifts, so that each player gets a call only once. A call's number there is this value minus
    /// its id.
    /// </summary>
    const int CallsAsGifts = -1000;

    /// <summary>Frames between two checks of the players' money.</summary>
    const int MoneyInterval = 150;

    /// <summary>Seconds for which a guest stays.</summary>
    const double EveningLength = 600;

    /// <summary>Place of the guest in every home, facing the door.</summary>
    static readonly Vector3 guestPlace = new(0, 0.05f, 1.5f);

    /// <summary>Seconds after a mission, job or fight in which nobody calls.</summary>
    const double Peace = 12;

    /// <summary>Calls to come, with their time in seconds on the server's clock.</summary>
    readonly List<(double Due, Citizen Whom, PhoneBookDialog Call)> coming = [];

    /// <summary>Calls that a player was sent since the login. A player who didn't answer isn't called again until the next login.</summary>
    readonly HashSet<(ulong Role, int Call)> rung = [];

    /// <summary>Guests who visit players at home, by the host's role.</summary>
    readonly Dictionary<ulong, Evening> evenings = [];
    int frame;

    public Contacts(GameServer server) : base(server)
    {
        Answer(SceneCmd.NpcPhoneCallFinish, Finish);
        Answer(SceneCmd.ContactPhoneCall, AskIn);
    }

    /// <summary>
    /// Called when something has happened to a player: schedules the calls and adds the contacts that belong to the event.
    /// </summary>
    internal void Happened(Citizen citizen, PhoneBookTriggerEvent what, params int[] about)
    {
        var call = Server.Tables.PhoneBookDialog.Values.FirstOrDefault(row =>
            row.triggerEvent == what && row.eventParam.SequenceEqual(about)
            && Holds(citizen, row.condition, row.conditionParam) && !HasHad(citizen, row)
            && !rung.Contains((citizen.Role.Id, row.id)));
        if (call != null && !coming.Exists(one => one.Whom == citizen && one.Call == call))
            coming.Add((Universe.Now + call.delay, citizen, call));
        foreach (var person in Server.Tables.PhoneBookPerson.Values)
            if (person.triggerEvent == what && person.eventParam.SequenceEqual(about)
                && Holds(citizen, person.condition, person.conditionParam))
                Introduce(citizen, person.id);
    }

    internal bool Knows(Citizen citizen, int contact) =>
        citizen.Affairs.ContactInfo?.ContactInfo.Exists(one => one.ContactId == contact) == true;

    internal override void Enter(Citizen citizen)
    {
        citizen.Affairs.ContactInfo!.IsDating = evenings.ContainsKey(citizen.Role.Id);
        foreach (var row in Server.Tables.Contact.Values)
            if (row.contactType == ContactType.CarDriver && !Knows(citizen, row.id))
                citizen.Affairs.ContactInfo.ContactInfo.Add(new ContactInfoProto { ContactId = row.id });
    }

    internal override void Arrive(Citizen citizen) => Happened(citizen, PhoneBookTriggerEvent.FirstTimeGame, 0);

    internal override void Leave(Citizen citizen)
    {
        coming.RemoveAll(one => one.Whom == citizen);
        if (citizen.Session.HasEnded)
            rung.RemoveWhere(one => one.Role == citizen.Role.Id);
    }

    internal override void Tick()
    {
        if (++frame % MoneyInterval == 0)
            foreach (var citizen in Universe.Citizens.Where(static citizen => citizen.IsLoaded).ToArray())
                Happened(citizen, PhoneBookTriggerEvent.MoneyTo, 0);
        foreach (var (host, evening) in evenings.ToArray())
            Entertain(host, evening);
        for (var i = coming.Count - 1; i >= 0; i--)
            if (coming[i] is var (due, whom, call) && due <= Universe.Now + Peace
                && (Server.Features.Get<Runs>().IsBusy(whom)
                    || whom.State.WantedStatusInfo is { WantedLevel: > 0 } || Universe.Now - whom.LastFight < Peace))
                coming[i] = (Universe.Now + Peace, whom, call);
            else if (due <= Universe.Now && whom is { IsLoaded: true, Vitals.IsDead: false, Scene: not (MatchScene or Hall) }
                && !Server.Features.Get<Matchmaking>().IsBusy(whom.Role.AccountId))
            {
                coming.RemoveAt(i);
                if (!call.repeat)
                    rung.Add((whom.Role.Id, call.id));
                whom.Session.Push(SceneCmd.NpcPhoneCall, new NpcPhoneCallNotify { CallId = call.id });
            }
    }

    /// <summary>
    /// Called when the player has ended a call. It may have consequences, and doesn't come again unless it is repeatable.
    /// </summary>
    void Finish(Citizen citizen, NpcPhoneCallFinishNotify told)
    {
        if (!Server.Tables.PhoneBookDialog.TryGetValue(told.CallId, out var call) || HasHad(citizen, call))
            return;
        if (!call.repeat)
            Server.Features.Get<Gifts>().Give(citizen, CallsAsGifts - call.id, static () => true);
        Happened(citizen, PhoneBookTriggerEvent.CallOrAnswerPhone, call.id);
    }

    /// <summary>Invites a contact to the player's home.</summary>
    void AskIn(Citizen citizen, ContactPhoneCallReq request)
    {
        if (!Knows(citizen, request.ContactId) || !Server.Tables.PhoneBookPerson.TryGetValue(request.ContactId, out var person)
            || person.name == ""
            || citizen.Goods.Homes.Length == 0)
            throw new RefusedException("This contact can't come to the player now.", Refusal.NotOffered);
        if (!evenings.TryAdd(citizen.Role.Id, new Evening(person.name, Universe.Now + EveningLength)))
            throw new RefusedException("The player already has company.", Refusal.InUse);
        TellOfEvening(citizen, isDating: true);
    }

    /// <summary>Shows the guest while the host is at home, until the evening is over.</summary>
    void Entertain(ulong host, Evening evening)
    {
        var citizen = Universe.Citizens.FirstOrDefault(citizen => citizen.Role.Id == host);
        var home = citizen is { IsLoaded: true, Scene: Home scene } && scene.Key.Owner == host ? scene : null;
        var isOver = Universe.Now > evening.Until;
        if (evening.Guest != null && (isOver || evening.Guest.Scene != home))
        {
            Server.Features.Get<Neighbours>().Remove(evening.Guest);
            evening.Guest = null;
        }
        if (isOver)
        {
            evenings.Remove(host);
            if (citizen != null)
                TellOfEvening(citizen, isDating: false);
        }
        else if (home != null)
            evening.Guest ??= Server.Features.Get<Neighbours>().Put(home, evening.Name, guestPlace, turn: 180);
    }

    void TellOfEvening(Citizen citizen, bool isDating) =>
        Server.Features.Get<Affairs>().ChangeContacts(citizen, contacts => contacts.IsDating = isDating);

    void Introduce(Citizen citizen, int contact)
    {
        if (Knows(citizen, contact) || !Server.Tables.Contact.ContainsKey(contact))
            return;
        Server.Features.Get<Affairs>().ChangeContacts(citizen, contacts =>
            contacts.ContactInfo.Add(new ContactInfoProto { ContactId = contact }));
    }

    bool HasHad(Citizen citizen, PhoneBookDialog call) => Server.Features.Get<Gifts>().HasHad(citizen, CallsAsGifts - call.id);

    bool Holds(Citizen citizen, PhoneBookTriggerCondition condition, List<int> about) => condition switch
    {
        PhoneBookTriggerCondition.CompletedMisson => Server.Features.Get<Missions>().HasDone(citizen.Role.Id, about[0]),
        PhoneBookTriggerCondition.InLevel => Server.Features.Get<Runs>().Of(citizen.Role.Id)?.Mission.Number == about[0],
        PhoneBookTriggerCondition.OwnVehicle =>
            citizen.Goods.Vehicles.Any(own => own.Kind == about[0]),
        PhoneBookTriggerCondition.OwnPlot => citizen.Goods.HomeIn(about[0]) != null,
        PhoneBookTriggerCondition.MoneyIn => citizen.Goods.Cash / Ledger.Hundredths is var money && money >= about[0] && money <= about[1],
        _ => true,
    };

    sealed class Evening(string name, double until)
    {
        internal string Name => name;

        internal double Until => until;

        internal Npc? Guest { get; set; }
    }
}
