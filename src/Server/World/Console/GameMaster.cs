/*
 * Registers a handler for the text commands of the console and one for entering a scene by its
 * number. As answers that take a Citizen, both run with Universe.Door held, so nothing here may
 * wait. Operate cuts off the prefix, splits the rest at spaces and lets a list pattern pick the
 * command; most of the work is then done by the feature concerned. Whole and Place turn words into
 * numbers and throw a RefusedException for bad ones, which ends the command before it is logged.
 */
using System.Globalization;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>Runs the commands of the testers' console. Refuses all of them unless the server was started with --console.</summary>
sealed class GameMaster : Feature
{
    const string Prefix = "/ke* gm ";

    public GameMaster(GameServer server) : base(server)
    {
        Answer(SceneCmd.GmOperate, Operate);
        Answer(LogicCmd.StartEnterTestScene, EnterScene);
    }

    void EnterScene(Citizen citizen, EnterTestSceneReq request)
    {
        if (!Server.TakesCommands)
            throw new RefusedException("This server takes no commands.");
        // Open yields null for a key that leads to no scene, which is refused here, before Scenes
        // is asked to send anybody.
        var scene = Universe.Open(new SceneKey(request.SceneCfgId))
            ?? throw new RefusedException($"There is no scene {request.SceneCfgId}.");
        Server.Features.Get<Scenes>().Send(citizen.Role.AccountId, scene);
    }

    NullRes Operate(Citizen citizen, GMOperateReq request)
    {
        if (!Server.TakesCommands)
            throw new RefusedException("This server takes no commands.");
        // Comparing with true also refuses a missing text, for which the call gives null.
        if (request.OperateCmd?.StartsWith(Prefix, StringComparison.Ordinal) != true)
            throw new RefusedException("The text isn't a command.");
        // The text "/ke* gm give 5 2" becomes "give", "5", "2". Two spaces in a row make an empty
        // word, which shifts the operands behind it.
        var words = request.OperateCmd[Prefix.Length..].Split(' ');
        switch (words)
        {
            // With an empty command, the client only asks whether commands are allowed.
            case [""]:
                break;
            // The two dots let further words pass unread. Too few words match no case, so "give 5"
            // ends in the default as an unknown command.
            case ["invincible", ..]:
                citizen.Vitals.IsInvincible = true;
                break;
            case ["uninvincible", ..]:
                citizen.Vitals.IsInvincible = false;
                break;
            case ["regainhp", ..]:
                citizen.Vitals.Heal();
                break;
            case ["give", var item, var count, ..]:
                if (!Server.Features.Get<Ledger>().Give(citizen, [new MailItem { Id = Whole(item), Num = Whole(count) }]))
                    throw new RefusedException("The bag is full.");
                break;
            // Here the position is a single word with commas, as in "summon 12 10.5,0,-3"; a space
            // within it would cut it short.
            case ["summon", var kind, var place, ..]:
                Server.Features.Get<Vehicles>().Put(citizen.Scene, (int)Whole(kind), Place(place.Split(',')), citizen.Role.Turn.Y);
                break;
            case ["chauffeur" or "chase", var kind, var place, ..]:
                var chauffeurs = Server.Features.Get<Chauffeurs>();
                var car = chauffeurs.Put(citizen.Scene, (int)Whole(kind), Server.Tables.Npc.Values.First().name, Place(place.Split(',')),
                    citizen.Role.Turn.Y);
                // Both commands share the pattern, so the first word has to be read again to tell
                // them apart.
                if (words[0] == "chase")
                    chauffeurs.Chase(car, citizen);
                else
                    chauffeurs.Send(car);
                break;
            case ["person", var name, var place, ..]:
                Server.Features.Get<Neighbours>().Put(citizen.Scene, name, Place(place.Split(',')), citizen.Role.Turn.Y);
                break;
            case ["generate", var kind, var place, ..]:
                // Takes a number from the Npc table and looks up its name, whereas "person" passes
                // on the name as typed.
                if (!Server.Tables.Npc.TryGetValue((int)Whole(kind), out var person))
                    throw new RefusedException($"There is no person {kind}.");
                Server.Features.Get<Neighbours>().Put(citizen.Scene, person.name, Place(place.Split(',')), citizen.Role.Turn.Y);
                break;
            case ["addbullet", ..]:
                Server.Features.Get<Weapons>().AddRounds(citizen);
                break;
            case ["print_task_list" or "print_finished_task" or "print_now_task", ..]:
                Server.Features.Get<Chats>().Note(citizen, ListMissions(citizen.Role.Id, words[0]));
                break;
            case ["launch", ..]:
                Server.Features.Get<Carrying>().Launch(citizen);
                break;
            // Needs exactly three words after the command, separated by spaces and not by commas:
            // "tp 10 0 -3".
            case ["tp", .. { Length: 3 } place]:
                citizen.Session.Push(SceneCmd.TeleportToPointNtf, citizen.Scene.Teleport(citizen, Place(place)));
                break;
            default:
                throw new RefusedException($"There is no command '{words[0]}'.");
        }
        // Reached by the empty command too, but not by a refused one.
        Log.Info($"Role {citizen.Role.Id} uses the command: {string.Join(' ', words)}");
        return new NullRes();
    }

    /// <summary>Returns the numbers and names of all missions, of those that the role has won, or of the current one.</summary>
    string ListMissions(ulong role, string command)
    {
        // A run that has a result is over and counts as none. Then current is null, no mission
        // equals it, and "print_now_task" answers "No mission".
        var current = Server.Features.Get<Runs>().Of(role) is { Result: null } run ? run : null;
        var names = Server.Tables.Missions.All.Values.Where(mission => command switch
        {
            "print_now_task" => mission == current?.Mission,
            "print_finished_task" => Server.Features.Get<Missions>().HasDone(role, mission.Number),
            _ => true,
        }).Select(static mission => $"{mission.Number} {mission.main.missionProperties.missionName.TrimStart('#')}");
        return string.Join(", ", names) is { Length: > 0 } list ? list : "No mission";
    }

    /// <summary>
    /// NumberStyles.None admits digits alone: "-1", "+1" and "1.5" are refused, as is a number
    /// above 4294967295.
    /// </summary>
    static uint Whole(string word) => uint.TryParse(word, NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number
        : throw new RefusedException($"'{word}' isn't a whole number.");

    static Vector3 Place(string[] numbers)
    {
        Span<float> place = stackalloc float[3];
        if (numbers.Length != place.Length)
            throw new RefusedException("A position must have three numbers.");
        // The comparison is negated so that NaN, which is less than nothing, is refused as well.
        // 99999 passes, 100000 doesn't.
        for (var i = 0; i < place.Length; i++)
            if (!float.TryParse(numbers[i], NumberStyles.Float, CultureInfo.InvariantCulture, out place[i])
                || !(MathF.Abs(place[i]) < 1e5f))
                throw new RefusedException($"'{numbers[i]}' isn't a valid coordinate.");
        return new Vector3(place);
    }
}
