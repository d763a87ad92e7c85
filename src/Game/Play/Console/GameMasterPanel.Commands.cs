/*
 * Carries out what a tester types into the console. RunLocal takes text without the prefix and
 * matches it as a whole or by its beginning; Run takes prefixed text together with its words and
 * picks the command by the third one. Some commands act only on this client, some build a typed
 * request, and the rest go to the server as plain text through Send. Both methods return before
 * the server has answered, so their result says nothing about its decision. Commands that need a
 * place in the world get it from FindPlace, which relies on the shared ray.
 */
using System.Globalization;
using Engine.Drawing;
using Engine.Physics;
using Veyra.Config;
using Veyra.Play.Matches;
using Veyra.Protocol;

namespace Veyra.Play.Console;

partial class GameMasterPanel
{
    /// <summary>Number of the actor that testers can add to their own character.</summary>
    const int TestActor = 42;

    /// <summary>Runs a command that has no prefix. Returns true if the console may close.</summary>
    bool RunLocal(string text)
    {
        // These cases compare the entire text, case included, so an added space or argument makes
        // them miss and the prefix tests below decide.
        switch (text)
        {
            case "backpack manager":
                var lines = StoreManager.Backpack.Data.Items.Select(static item =>
                    $"\n\t {item.Key} {item.Value.CfgId} {item.Value.Amount}");
                Say("Pack Manager: " + string.Concat(lines));
                return true;
            case "screen size":
                var root = UIManager.RootView;
                Say($"Screen: {Graphics.ScreenSize.X}x{Graphics.ScreenSize.Y}");
                Say($"Canvas: {MuiUtil.CanvasSize.X} x {MuiUtil.CanvasSize.Y}");
                Say($"Canvas: {root.Box.Size.X} x {root.Box.Size.Y}");
                return true;
            case "eva":
                NetCmd.TreasureEvacuate(new TreasureEvacuateReq());
                return true;
            case "CameraTest":
                CameraManager.SwitchCameraMode(CameraMode.DefaultStore);
                return false;
            case "susanoo":
                if (GASDataManager.GetActorCfg(TestActor) is { } model)
                    PlayerManager.Controller.Alive()?.GetComp<ActorComp>()?.AddActor(model, null).Forget();
                return false;
        }
        // The space inside the prefix guarantees that Split yields a second word. "minimapscale
        // 0.5" sends 0.5; if the word isn't a number, the text falls through to the final false.
        if (text.StartsWith("minimapscale ", StringComparison.Ordinal) && TryRead(text.Split(' ')[1], out float scale))
        {
            EventManager.SendEvent(MapEvents.ChangeMiniMapScale, scale);
            return true;
        }
        // For example, "gasplayertest 12 1 345" uses ability 12 with target kind 1 on entity 345.
        // Both tests start their work without waiting, and the method returns false as it does for
        // unknown text.
        if (text.StartsWith("gasplayertest", StringComparison.Ordinal))
            TestAbility(text.Split(' ')).Forget();
        else if (text.StartsWith("gaslocalentitytest", StringComparison.Ordinal))
            TestProjectiles.LaunchInTurn().Forget();
        return false;
    }

    /// <summary>
    /// Uses an ability on an entity. The words after the command are the ability's number, the kind of target and the entity.
    /// </summary>
    async Task TestAbility(string[] words)
    {
        // A missing word arrives as null, which TryRead rejects, so too few words end the test
        // quietly. A place is required even though the entity is given by number, because the
        // request carries both.
        if (!TryRead(words.ElementAtOrDefault(1), out int ability) || !TryRead(words.ElementAtOrDefault(2), out int kind)
            || !TryRead(words.ElementAtOrDefault(3), out ulong entity) || FindPlace() is not { } place)
            return;
        var answer = await NetCmd.StartAbility(new StartAbilityReq
        {
            // The abilities of things are their commands.
            AbilityId = ability, CommandId = ability, CasterEntity = DataManager.PlayerEntityId,
            Target = new GASTargetProto
            {
                TargetType = (GASTargetType)kind, Entity = entity, Position = new() { X = place.X, Y = place.Y, Z = place.Z },
            },
        });
        if (!answer.IsOk())
            MuiUtil.Refuse(NetManager.Explain(answer.Error));
    }

    /// <summary>Returns the place that the player looked at when the console opened; null if there was nothing near enough.</summary>
    Vector3? FindPlace() => ray is { } way && PhysicsWorld.Ray(way.Origin, way.Direction, out var hit, Reach,
        Layers.All & ~Layers.Mask("Player", "PlayerBones"), TriggerRule.Ignore) ? hit.Point : null;

    /// <summary>
    /// Runs a command with the prefix. Returns false if an argument is missing or can't be parsed; nothing has happened then.
    /// </summary>
    bool Run(string text, string[] words)
    {
        // Splitting "/ke* gm speed 6" gives the command at index 2 and its first argument at index
        // 3. The caller must pass at least three words; a missing argument is only null here.
        var first = words.ElementAtOrDefault(3);
        // A case with a condition is skipped when its argument can't be read, and the list of
        // names near the end then returns false. A new command with a condition must be added to
        // that list too, or its faulty input goes to the server through the default case.
        switch (words[2])
        {
            case "summon" or "summon_scene_object" or "generate":
                // The place is appended to the typed text, so a hit at (1.5, 0, -2) adds "
                // 1.5,0,-2 1". The invariant culture keeps the decimal point distinct from the
                // separating commas. Without a hit nothing is sent, yet the result is true.
                if (FindPlace() is { } place)
                    Send(text + string.Create(CultureInfo.InvariantCulture, $" {place.X},{place.Y},{place.Z} 1"), "Summon failed : ");
                return true;
            case "projectile":
                if (ray is not { } sight)
                    return TestProjectiles.Launch(first, default);
                // If the ray hits nothing within reach, the target is a point on it, 40 times its
                // direction from the origin.
                return TestProjectiles.Launch(first, FindPlace() ?? sight.Origin + sight.Direction * 40);
            case "superman":
                Send(text, "Superman failed : ");
                return true;
            case "start_message_recording":
                MessageRecorder.Instance.StartRecording();
                return true;
            case "stop_message_recording":
                MessageRecorder.Instance.StopRecording();
                return true;
            case "switch_universe" when TryRead(first, out int type):
                SceneManager.SwitchUniverseType((SceneTypeEnumProto)type);
                return true;
            case "giveup_match_dungeon":
                NetCmd.StopMatch(new StopMatchReq()).Forget();
                return true;
            case "match_dungeon" when TryRead(first, out int dungeon):
                NetCmd.StartMatch(new StartMatchReq { DungeonCfgId = dungeon }).Forget();
                return true;
            // Needs no argument, unlike match_dungeon, because the dungeon is fixed.
            case "start_match":
                NetCmd.StartMatch(new StartMatchReq { DungeonCfgId = 40001 }).Forget();
                return true;
            case "invite_into_team" when TryRead(first, out ulong account):
                NetCmd.TeamInvite(new TeamInviteReq { TargetAccount = account });
                return true;
            case "leave_team":
                NetCmd.TeamQuit(new TeamQuitReq());
                return true;
            case "match_deady":
                NetCmd.TeamMatchReady(new TeamReadyReq { IsReady = true });
                return true;
            case "enter_home" when TryRead(first, out int home):
                NetCmd.StartEnterPossession(new EnterPossessionReq { RoleId = DataManager.Player?.BaseInfo?.RoleId
                    ?? 0, PossessionCfgId = home }).Forget();
                return true;
            case "return_main_world":
                NetCmd.StartEnterCity(new EnterCityReq());
                return true;
            case "create_test_zone" when TryRead(first, out int scene):
                NetCmd.StartEnterTestScene(new EnterTestSceneReq { SceneCfgId = scene });
                return true;
            case "add_follow" or "del_follow" when TryRead(first, out ulong account):
                Follow(account, words[2] == "add_follow").Forget();
                return true;
            case "show_items":
                foreach (var (cell, item) in StoreManager.Backpack.Data.Items)
                    Say($"CellIndex: {cell}, Name: {item.Cfg?.name}, Amount: {item.Amount}.");
                return true;
            // The cell must be a number and also hold an item; otherwise the command counts as
            // having a bad argument. show_items prints the valid numbers as CellIndex.
            case "show_item_attributes" when TryRead(first, out int cell)
                && StoreManager.Backpack.Data.Items.TryGetValue(cell, out var item):
                foreach (var (key, attribute) in item.AttributeDict)
                    Say($"Key: {key}, BaseValue: {attribute.BaseValue}, CurrentValue: {attribute.CurrentValue}.");
                return true;
            // Exactly one argument is accepted, and it must be an existing key of DialogueMap, so
            // an unknown number returns false instead of starting a talk.
            case "show_dialogue" when words.Length == 4 && TryRead(first, out int talk) && ConfigLoader.DialogueMap.ContainsKey(talk):
                RunTalk.Play(talk).Forget();
                return true;
            case "open_test_panel":
                // Anything but "2", even no argument, opens TestPanel.
                RUI.UI.OpenPanel(first == "2" ? RUI.PanelEnum.Test2Panel : RUI.PanelEnum.TestPanel);
                return true;
            case "disconnect_gateway":
                MLog.Warning?.Log(LogModule.GM + "[断线重连] OnConfirmButton 断掉网络");
                NetManager.Close();
                return true;
            // The server moves the player: it would undo a move that only this client made.
            case "tp" when words.Length == 6 && words[3..].All(static word => TryRead(word, out float _)):
                // Six words are the prefix's two, the command and three numbers, as in "/ke* gm tp
                // 10 0 -5". The numbers are only checked here; the server receives the text as
                // typed.
                Send(text, "Teleport failed : ");
                return true;
            case "speed" when TryRead(first, out float speed):
                if (PlayerManager.Controller is { } player)
                    player.crouchSpeed = speed;
                return true;
            case "show_wheels":
                UIManager.TogglePanel(PanelEnum.WheelFigures);
                return true;
            case "disable_camera_rendering":
                // The mask is saved before it is cleared, and enable_camera_rendering writes it
                // back. Skipping a mask that is already 0 matters: a second call would otherwise
                // save 0 and lose the value to restore.
                if (Camera.Main is { CullingMask: not 0 } shown)
                    (originalCullingMask, shown.CullingMask) = (shown.CullingMask, 0);
                return true;
            case "enable_camera_rendering":
                if (Camera.Main is { } hidden)
                    hidden.CullingMask = originalCullingMask;
                return true;
            // Accepted without any effect; listing them keeps them from reaching the default case
            // and the server.
            case "accept_task" or "giveup_task" or "reset_task" or "displaycollisionbox":
                return true;
            // Reached only when the condition of the same command above has failed.
            case "switch_universe" or "match_dungeon" or "invite_into_team" or "enter_home" or "create_test_zone" or "add_follow"
                or "del_follow" or "tp" or "speed" or "show_item_attributes" or "show_dialogue":
                return false;
            // Every name not listed above is forwarded unchanged, prefix included, so the server
            // decides whether it exists.
            default:
                Send(text, "GMOperate failed : ");
                return true;
        }
    }

    /// <summary>Sends a command to the server. If the server refuses it, the tester reads the reason.</summary>
    static void Send(string command, string fault) => Ask(command, fault).Forget();

    /// <summary>
    /// Success stays silent. On refusal the log gets the raw message after the given fault text,
    /// while the tester sees the explained version.
    /// </summary>
    static async Task Ask(string command, string fault)
    {
        var answer = await NetCmd.GmOperate(new GMOperateReq { OperateCmd = command });
        if (answer.IsOk())
            return;
        MLog.Error?.Log(LogModule.GM + fault + answer.Error.msg);
        MuiUtil.Refuse(NetManager.Explain(answer.Error));
    }

    /// <summary>
    /// Adding and deleting share one request type and differ only in the call. Both outcomes go to
    /// the log alone.
    /// </summary>
    static async Task Follow(ulong account, bool isAdded)
    {
        var request = new FollowReq { AccountId = account };
        var answer = await (isAdded ? NetCmd.AddFollow(request) : NetCmd.DelFollow(request));
        var what = isAdded ? "Add" : "Delete";
        Say(answer.IsOk() ? $"{what} follow succeed." : $"{what} follow failed: {answer.Error.msg}");
    }

    /// <summary>
    /// Logs ordinary output at error level too, so such an entry needn't mean a failure.
    /// </summary>
    static void Say(string text) => MLog.Error?.Log(LogModule.GM + text);

    /// <summary>
    /// The type of the caller's variable decides what is valid: "2.5" passes as float but not as
    /// int, and "-1" fails as ulong. The invariant culture makes the result independent of the
    /// system's language.
    /// </summary>
    static bool TryRead<T>(string? word, out T number) where T : IParsable<T>
    {
        // Set first because a null word skips the parsing, which would leave the out parameter
        // unassigned.
        number = default!;
        return word != null && T.TryParse(word, CultureInfo.InvariantCulture, out number!);
    }
}
