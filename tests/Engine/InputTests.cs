/*
 * Checks device input, stored preferences and the choice of a player's data folder through their
 * static entry points. Fed events wait until Devices.BeginFrame makes them the state of the frame,
 * so the input test feeds, begins a frame and then asks. The other tests work on real files, and
 * XDG_DATA_HOME decides where PlayerFolder looks first.
 */
using System.Numerics;
using Engine.Input;
using Engine;

namespace EngineTests;

public class InputTests
{
    [Fact]
    public void Mouse_movement_adds_up_in_a_frame_and_a_lost_focus_releases_all_keys()
    {
        Devices.Feed(new InputEvent(InputKind.KeyDown, (int)Key.W));
        Devices.Feed(new InputEvent(InputKind.PointerMove) { Amount = new Vector2(3, 2) });
        Devices.Feed(new InputEvent(InputKind.PointerMove) { Amount = new Vector2(1, -5) });
        // Movement of device 7 doesn't count as the mouse's, so its 99 must not show up in the
        // sum.
        Devices.Feed(new InputEvent(InputKind.PointerMove) { Device = 7, Amount = new Vector2(99, 99) });
        Assert.False(Devices.IsDown(Key.W));
        Devices.BeginFrame();
        Assert.True(Devices.IsPressed(Key.W) && Devices.IsDown(Key.W));
        // The sum has its Y turned over: 3 + 1 = 4 and -(2 - 5) = 3.
        Assert.Equal(new Vector2(4, 3), Devices.MouseMovement);

        // The release too takes effect in the next frame, as a single KeyUp event for the one key
        // that is held.
        Devices.ReleaseAll();
        Devices.BeginFrame();
        Assert.False(Devices.IsDown(Key.W));
        Assert.Equal(Vector2.Zero, Devices.MouseMovement);
        Assert.Equal(InputKind.KeyUp, Assert.Single(Devices.Events).Kind);
    }

    [Fact]
    public void Damaged_preferences_are_set_aside_and_start_anew()
    {
        Log.Written += (_, _, _) => { };
        var file = Path.Combine(Directory.CreateTempSubdirectory().FullName, "preferences.json");
        Preferences.Open(file);
        Preferences.SetFloat("Volume", 0.1f);
        Preferences.SetString("Name", "小明");
        Preferences.Save();
        Preferences.Open(file);
        Assert.Equal((0.1f, "小明", 7), (Preferences.GetFloat("Volume"), Preferences.GetString("Name"), Preferences.GetInt("None", 7)));

        // A folder has the name of the temporary file, so the settings can't be saved until the folder is deleted.
        var obstacle = Directory.CreateDirectory(file + ".new");
        Preferences.SetInt("None", 8);
        Preferences.Save();
        obstacle.Delete();
        Preferences.Save();
        Preferences.Open(file);
        Assert.Equal(8, Preferences.GetInt("None"));

        // Without its last three characters the file can't be read any more, so Open must keep it
        // under another name and begin empty.
        File.WriteAllText(file, File.ReadAllText(file)[..^3]);
        Preferences.Open(file);
        Assert.False(Preferences.Has("Volume"));
        Assert.True(File.Exists(file + ".damaged"));
    }

    [Fact]
    public void Two_running_games_use_different_folders()
    {
        Environment.SetEnvironmentVariable("XDG_DATA_HOME", Directory.CreateTempSubdirectory().FullName);
        using var first = PlayerFolder.Take("game")!;
        using (var second = PlayerFolder.Take("game")!)
            Assert.NotEqual(first.Path, second.Path);
        // The first folder still holds player1, while the end of the using block has released
        // player2.
        Assert.Null(PlayerFolder.Take("game", "player1"));
        using var free = PlayerFolder.Take("game", "player2");
        Assert.NotNull(free);
    }

    [Fact]
    public void Without_a_writable_data_folder_another_one_is_used()
    {
        Log.Written += (_, _, _) => { };
        // /dev/null is no directory, so nothing can be created below it and Take has to find
        // another place.
        Environment.SetEnvironmentVariable("XDG_DATA_HOME", "/dev/null");
        using var folder = PlayerFolder.Take("game", "somebody")!;
        File.WriteAllText(Path.Combine(folder.Path, "note"), "");
    }
}
