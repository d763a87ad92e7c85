/*
 * Opens the game master panel once for each command, types the command, confirms it, and waits for
 * an effect in the client: a monster nearby, a text on the screen, an item, a line in the log or a
 * local entity. All commands share one game, and some depend on earlier ones, as the attributes
 * can be shown only for the pistol that was given before.
 */
using Engine.Assets;

namespace FlowTests;

public class ConsoleTests
{
    const int Pistol = 2001;

    /// <summary>
    /// Types commands into the testers' console, and looks at what they do. A command with a missing argument stays in the field.
    /// </summary>
    [Fact]
    public void Testers_see_what_their_commands_do()
    {
        using var server = new NearServer(takesCommands: true);
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(static () => PlayedGame.IsPlaying && !InputManager.IsOff);
        MLog.Init(true, Core.Logging.LogLevel.Error);
        var player = PlayerManager.Controller!;
        Run("/ke* gm generate 2", true, () => MonsterManager.MonsterMap.Values.Any(one => one.NpcCreatorCfg?.id == 2
            && Vector3.Distance(one.Transform.Position, player.Transform.Position) < 100));
        Run("/ke* gm print_now_task ", true, static () => IsShown("No mission"));
        Run("/ke* gm show_dialogue ", false, static () => true);
        Run("/ke* gm show_dialogue 1", true, static () => IsShown("Nobody in there knows"));
        Run($"/ke* gm give {Pistol} 1", true, static () => Find(Pistol) >= 0);
        Run("/ke* gm show_item_attributes -1", false, static () => true);
        // Find runs when the string is built, so the pistol must be in the backpack by now. The
        // command takes its index there, not its item number.
        Run($"/ke* gm show_item_attributes {Find(Pistol)}", true,
            static () => MLog.LastLines(50).Any(static line => line.Contains("BaseValue: ")));
        Run("gasplayertest 6010007 1 1", false, static () => IsShown("It's gone."));
        Run("/ke* gm projectile bounce", true, static () => LocalEntityManager.Entities.Count > 0);
        // The projectile has to be gone first, or it would still be among the entities that the
        // next command's check looks through.
        game.RestUntil(static () => LocalEntityManager.Entities.Count == 0);
        Run("gaslocalentitytest", false, () => LocalEntityManager.Entities.Values
            .Any(box => box.Transform.Position.Y > player.Transform.Position.Y + 2.9f));
        game.RestUntil(static () => LocalEntityManager.Entities.Count == 0);
        Run("susanoo", false, () => player.Transform.FindDeep("Radio") != null);

        // The closing of the panel is judged half a second after the effect, and the command is
        // part of both compared values so that a failure names it.
        void Run(string command, bool isClosed, Func<bool> hasWorked)
        {
            UIManager.Open<GameMasterPanel>().Forget();
            game.RestUntil(static () => PlayedGame.IsSeen("field-gameMaster"));
            UIManager.RootView.Find<MTextField>("field-gameMaster")!.Value = command;
            game.Press("btn-confirm");
            game.RestUntil(hasWorked, () => command);
            game.Run(0.5);
            Assert.Equal((command, isClosed), (command, !UIManager.IsOpen(PanelEnum.GameMaster)));
        }

        // Index 0 is a valid place, so a missing item gives -1: the default pair has a null Value.
        static int Find(int item) => StoreManager.Backpack.Data.Items.FirstOrDefault(one => one.Value.CfgId == item).Value?.Index ?? -1;

        static bool IsShown(string text) => UIManager.RootView.Walk().Any(element =>
            (element is MLabel label ? label.text : (element as MLabelPro)?.value)?.Contains(text) == true);
    }
}
