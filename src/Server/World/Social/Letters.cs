using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// Letters to roles, some with a gift: one for whoever is new, and what the server's owner writes.
sealed class Letters : Feature
{
    /// What has happened to a letter. One that was deleted stays as a number, so that it doesn't come again.
    const uint Read = 1, Collected = 2, Deleted = 4;

    readonly Shelf<MailBoxRsp> boxes;
    readonly OwnersFile<OwnersLetter[]> written;

    /// Nobody asks for it who holds the door of the universe.
    readonly Lock door = new();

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

    /// Those who play hear of what the owner has written since.
    internal void Announce()
    {
        if (written.Now == announced)
            return;
        announced = written.Now;
        foreach (var session in Server.Online.Values)
            if (session.Role is { } role)
                TellOfNews(session, role.Id);
    }

    /// Something for one role. Not while the door of the universe is held.
    internal void Send(ulong role, OwnersLetter letter)
    {
        lock (door)
        {
            var box = BoxOf(role);
            Add(box, letter);
            boxes.Put(role, box);
        }
        if (Server.Roles.Find(role) is { } known && Server.Features.Get<People>().Find(known) is { } session)
            TellOfNews(session, role);
    }

    void TellOfNews(Session session, ulong role)
    {
        MailBoxRsp box;
        lock (door)
            box = BoxOf(role);
        session.Push(LogicCmd.NotifyMailboxState, new NotifyMailboxState { HasReddot = box.Mails.Any(IsNew) });
    }

    MailBoxRsp List(Session session)
    {
        var shown = new MailBoxRsp();
        lock (door)
            foreach (var letter in BoxOf(RoleOf(session)).Mails)
                if ((letter.MailStateMask & Deleted) == 0)
                    shown.Mails.Add(letter);
        return shown;
    }

    /// False when there is no such letter, or when it can't be done.
    bool Change(Session session, uint number, Func<Session, Mail, bool> change)
    {
        lock (door)
        {
            var role = RoleOf(session);
            var box = BoxOf(role);
            var letter = box.Mails.FirstOrDefault(letter => letter.Mailid == number && (letter.MailStateMask & Deleted) == 0);
            if (letter == null)
                return false;
            lock (Universe.Door)
                // What lies in the bag and what is told of the letter are written together, or neither is.
                return Server.Database.Things.Together(() =>
                {
                    if (!change(session, letter))
                        return false;
                    boxes.Put(role, box);
                    return true;
                });
        }
    }

    static bool Open(Session session, Mail letter)
    {
        letter.MailStateMask |= Read;
        return true;
    }

    /// Not while a gift waits in it.
    bool Delete(Session session, Mail letter)
    {
        if (HasGift(letter) && letter.Exipire > Now)
            return false;
        letter.MailStateMask |= Deleted;
        letter.Title = letter.Content = "";
        letter.Items.Clear();
        return true;
    }

    bool Collect(Session session, Mail letter)
    {
        if (!HasGift(letter) || letter.Exipire <= Now || !Server.Features.Get<Ledger>().Give(In(session), letter.Items))
            return false;
        letter.MailStateMask |= Read | Collected;
        return true;
    }

    /// With all that has come for him since.
    MailBoxRsp BoxOf(ulong role)
    {
        var box = boxes.Find(role);
        var isChanged = box == null;
        if (box == null)
        {
            box = new MailBoxRsp();
            Add(box, new OwnersLetter { Title = "#Letter_Welcome", Text = "#Letter_Welcome_Text",
                Gift = new() { [ItemNumbers.Cash] = 50, [101] = 2 }, Days = 365 });
        }
        foreach (var letter in written.Now)
            if (letter is { Number: > 0 } && !box.Mails.Any(known => known.Baseid == letter.Number) && IsFor(letter, role))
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

    void Add(MailBoxRsp box, OwnersLetter letter)
    {
        var mail = new Mail
        {
            Baseid = letter.Number, Mailid = (uint)box.Mails.Count + 1, Title = letter.Title, Content = letter.Text, SendTime = Now,
            Exipire = Now + (ulong)Math.Clamp(letter.Days, 1, 3650) * 24 * 60 * 60,
        };
        foreach (var (item, count) in letter.Gift)
            if (count > 0)
                mail.Items.Add(new MailItem { Id = item, Num = count });
        box.Mails.Add(mail);
    }

    static ulong RoleOf(Session session) =>
        session.Citizen?.Role.Id ?? session.Role?.Id ?? throw new RefusedException("No role has been chosen.");

    static bool HasGift(Mail letter) => letter.Items.Count > 0 && (letter.MailStateMask & Collected) == 0;

    static bool IsNew(Mail letter) => (letter.MailStateMask & (Read | Deleted)) == 0;
}
