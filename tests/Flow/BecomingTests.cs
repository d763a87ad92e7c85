using Engine.Assets;
using Engine.Input;
using Engine.Sound.Mixing;
using Veyra.Config;
using Veyra.Play.Start;
using Veyra.Play.Wardrobe;
using Veyra.Protocol;

namespace FlowTests;

public class BecomingTests
{
    static bool IsChoosing => UIManager.TryGetPanel<RoleCreatePanel>(PanelEnum.RoleCreate, out _);

    /// <summary>
    /// Two films and all noses are missing, and the connection breaks before and after the player has a name. The player tries again each
    /// time, and enters the city with the role that he created.
    /// </summary>
    [Fact]
    public void A_role_is_created_exactly_once_despite_missing_files_and_lost_connections()
    {
        using var server = new NearServer();
        using var line = new GoBetween(server.Address);
        PlatformService.Address = line.Address;
        var game = new PlayedGame(new GappyAssets(new ContentFolder(FlowContent.Build()),
            "Prefab/CreateRole/Landing.asset", "Prefab/CreateRole/SecurityCheck.asset", "People/Man/Noses", "People/Woman/Noses"));
        GoOn(() => PlayedGame.IsSeen("btn-start"));
        line.Pull();
        GoOn(() => game.Message != null);
        line.PlugIn();
        GoOn(() => PlayedGame.IsSeen("btn-start"), "btn-action3");

        // Somebody who chooses an old voice hears one.
        GoOn(static () => IsChoosing && PlayedGame.IsSeen("btn-start"));
        EventManager.SendEvent(WardrobeEvents.RoleCreatePressCustomLook);
        game.RestUntil(() => game.Press("btn-adultVoice"));
        game.RestUntil(static () => ConfigLoader.AudioPlayerAiMap.Values.Any(static row =>
            Mixer.IsPlaying("UI_Voice_Sample_" + row.male_Old, null) || Mixer.IsPlaying("UI_Voice_Sample_" + row.female_Old, null)),
            static () => "The voice isn't heard.");
        game.Click(Key.Escape);

        // After one more film, the player has an identity card and chooses his looks.
        GoOn(() => RoleManager.Role != null, "btn-start", "btn-enter");
        GoOn(() => IsChoosing && PlayedGame.IsSeen("btn-start"));
        var made = RoleManager.Role!;
        Assert.DoesNotContain(made.PartList, static part => part!.PartId == (int)ConfigEnum.AvatarPartType.NewNose);
        Assert.Contains(made.PartList, static part => part!.PartId == (int)ConfigEnum.AvatarPartType.Top);
        Assert.Equal(2, made.Voice?.VoiceAge);

        line.Pull();
        GoOn(() => game.Message != null);
        line.PlugIn();
        GoOn(() => PlayedGame.IsPlaying, "btn-action3");
        Assert.Equal((made.AvatarId, made.Name), (Assert.Single(RoleManager.roleList).AvatarId, DataManager.Player!.Name));

        void GoOn(Func<bool> isTrue, params string[] more) => game.RestUntil(() =>
        {
            foreach (var button in (string[])["btn-agree", "btn-login", "btn-continue", "btn-skip", .. more])
                if (!isTrue())
                    game.Press(button);
            return isTrue();
        });
    }
}
