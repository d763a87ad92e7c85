using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// <summary>Manages the letters to players, which may have gifts: a welcome letter, and those that the server's owner writes.</summary>
sealed class Letters : Feature
{
    /// <summary>Flag of a read letter in MailStateMask.</summary>
    const uint Read = 1;

    /// <summary>Flag of a letter whose gift was collected.</summary>
    const uint Collected = 2;

    readonly Shelf<LetterBox> boxes;
    readonly OwnersFile<OwnersLetter[]> written;

    /// <summary>Guards all letter boxes. Lock it before Universe.Door, never while holding that.</summary>
    readonly Lock gate = new();

    /// <summary>Letters by the server's owner that online players have already been told about.</summary>
    OwnersLetter[] announced;

    public Letters(GameServer server) : base(server)
    {
        boxes = new(server.Database, "letters");
        written = new(Path.Combine(server.DataFolder, "letters.json"), []);
        announced = written.Now;
        Answer(LogicCmd.GetAllMails, (session, _) => List(session));
        Answer(LogicCmd.ReadMailReq,
            (session, request) => new ReadMailRsp { Mailid = request.Mailid, Succ = Change(session, request.Mailid, Open) });
        Answer(LogicCmd.DelMailReq,
            (session, request) => new DelMailRsp { Mailid = request.Mailid, Succ = Change(session, request.Mailid, Delete) });
        Answer(SceneCmd.CollectMailReq,
            (session, request) => new CollectMailRsp { Mailid = request.Mailid, Succ = Change(session, request.Mailid, Collect) });
    }

    ulong Now => (ulong)Server.Clock.GetUtcNow().ToUnixTimeSeconds();

    internal override void Enter(Citizen citizen) => TellOfNews(citizen.Session, citizen.Role.Id);

    /// <summary>Tells online players of letters that the owner has written meanwhile.</summary>
    internal void Announce()
    {
        if (written.Now == announced)
            return;
        announced = written.Now;
        foreach (var session in Server.Online.Values)
            if (session.Role is { } role)
                TellOfNews(session, role.Id);
    }

    /// <summary>Sends a letter to one role. This happens on another thread, since callers hold Universe.Door.</summary>
    /// <param name="role">The receiver.</param>
    /// <param name="letter">The letter.</param>
    /// <param name="keep">Stores other records in the same transaction, with Universe.Door held. It must not throw.</param>
    internal void SendLater(ulong role, OwnersLetter letter, System.Action? keep = null) =>
        Task.Run(() => Send(role, letter, keep)).Forget();

    void Send(ulong role, OwnersLetter letter, System.Action? keep)
    {
        lock (gate)
        {
            var box = BoxOf(role);
            Add(box, letter);
            lock (Universe.Door)
                Server.Database.SavedThings.Together(() =>
                {
                    boxes.Put(role, box);
                    keep?.Invoke();
                    return true;
                });
        }
        if (Server.Roles.Find(role) is { } known && Server.Features.Get<People>().Find(known) is { } session)
            TellOfNews(session, role);
    }

    void TellOfNews(Session session, ulong role)
    {
        LetterBox box;
        lock (gate)
            box = BoxOf(role);
        session.Push(LogicCmd.NotifyMailboxState,
            new NotifyMailboxState { HasReddot = box.Letters.Exists(static letter => letter is { IsRead: false, IsDeleted: false }) });
    }

    MailBoxRsp List(Session session)
    {
        var shown = new MailBoxRsp();
        List<Letter> letters;
        lock (gate)
            letters = BoxOf(RoleOf(session)).Letters;
        for (var i = 0; i < letters.Count; i++)
            if (!letters[i].IsDeleted)
                shown.Mails.Add(Describe(letters[i], (uint)i + 1));
        return shown;
    }

    static Mail Describe(Letter letter, uint number) => new()
    {
        Baseid = letter.OwnersNumber, Mailid = number, Title = letter.Title, Content = letter.Text, SendTime = letter.SentAt,
        Exipire = letter.ExpiresAt, MailStateMask = (letter.IsRead ? Read : 0) | (letter.IsCollected ? Collected : 0),
        Items = GiftOf(letter),
    };

    static PBList<MailItem> GiftOf(Letter letter) =>
        [.. letter.Gift.Select(static thing => new MailItem { Id = thing.Key, Num = thing.Value })];

    /// <summary>
    /// Changes a letter. Returns false, and changes nothing, if the letter doesn't exist or <paramref name="change"/> returns null.
    /// </summary>
    bool Change(Session session, uint number, Func<Session, Letter, Letter?> change)
    {
        lock (gate)
        {
            var role = RoleOf(session);
            var box = BoxOf(role);
            var place = (int)number - 1;
            if (box.Letters.ElementAtOrDefault(place) is not { IsDeleted: false } letter)
                return false;
            lock (Universe.Door)
                // The letter and the bag are stored in one transaction, so that the gift is in exactly one of them.
                return Server.Database.SavedThings.Together(() =>
                {
                    if (change(session, letter) is not { } changed)
                        return false;
                    box.Letters[place] = changed;
                    boxes.Put(role, box);
                    return true;
                });
        }
    }

    static Letter Open(Session session, Letter letter) => letter with { IsRead = true };

    /// <summary>Returns null while the letter still holds a gift.</summary>
    Letter? Delete(Session session, Letter letter) =>
        HasGift(letter) && letter.ExpiresAt > Now ? null : letter with { Title = "", Text = "", Gift = [], IsDeleted = true };

    /// <summary>Puts the gift into the bag. Throws during a loot run, whose end would replace the bag.</summary>
    Letter? Collect(Session session, Letter letter)
    {
        LootRuns.CheckIsHome(In(session));
        return HasGift(letter) && letter.ExpiresAt > Now && Server.Features.Get<Ledger>().Give(In(session), GiftOf(letter))
            ? letter with { IsRead = true, IsCollected = true } : null;
    }

    /// <summary>
    /// Returns the letters of a role. Adds the welcome letter to a new box, and those that the owner has written meanwhile.
    /// </summary>
    LetterBox BoxOf(ulong role)
    {
        var box = boxes.Find(role);
        var isChanged = box == null;
        if (box == null)
        {
            box = new LetterBox([]);
            Add(box, new OwnersLetter { Title = "#Letter_Welcome", Text = "#Letter_Welcome_Text",
                Gift = new() { [ItemNumbers.Cash] = 50, [101] = 2 }, Days = 365 });
        }
        foreach (var letter in written.Now)
            if (letter is { Number: > 0 } && !box.Letters.Exists(known => known.OwnersNumber == letter.Number) && IsFor(letter, role))
            {
                Add(box, letter);
                isChanged = true;
            }
        if (isChanged)
            boxes.Put(role, box);
        return box;
    }

    bool IsFor(OwnersLetter letter, ulong role) =>
        letter.To.Length == 0 || Server.Roles.Find(role) is { } known && letter.To.Contains(known.Name, StringComparer.OrdinalIgnoreCase);

    void Add(LetterBox box, OwnersLetter letter) =>
        box.Letters.Add(new Letter(letter.Title, letter.Text, Now, Now + (ulong)Math.Clamp(letter.Days, 1, 3650) * 24 * 60 * 60)
        {
            OwnersNumber = letter.Number, Gift = letter.Gift.Where(static thing => thing.Value > 0).ToDictionary(),
        });

    static ulong RoleOf(Session session) =>
        session.Citizen?.Role.Id ?? session.Role?.Id ?? throw new RefusedException("No role has been chosen.");

    static bool HasGift(Letter letter) => letter.Gift.Count > 0 && !letter.IsCollected;
}
