/*
 * Drives the program of the picture tests on a virtual screen and judges it by the colours of
 * pixels. Each action in the gallery is followed by a wait for its effect, because the program
 * draws in its own time and the next action builds on the result.
 */
namespace EndToEndTests;

/// <summary>Sends real clicks, drags and keys to the gallery of controls.</summary>
public class InterfaceTests
{
    const int Marigold = 0xFFB224;

    [Fact]
    public void A_city_scene_stays_open_in_a_window()
    {
        using var plaza = RunningGame.Show("Plaza");
        plaza.WaitUntil("the plaza", () => plaza.Screen.CountColors() > 100);
        plaza.Let(seconds: 2);
    }

    [Fact]
    public void Controls_react_to_real_clicks_drags_and_keys()
    {
        using var gallery = RunningGame.Show("Gallery");
        var screen = gallery.Screen;
        gallery.WaitUntil("the gallery", () => screen.ColorAt(60, 90) == Marigold);

        screen.Do("mousemove 427 373 click 1");
        gallery.WaitUntil("a tick in the box", () => screen.ColorAt(421, 367) == Marigold);

        screen.Do("mousemove 60 373 mousedown 1");
        gallery.WaitUntil("the handle under the mouse", () => screen.ColorAt(100, 373) != Marigold);
        // The button stays down across two calls with a wait between, so the press has taken
        // effect before the move to 170 draws the bar past 150.
        screen.Do("mousemove 170 373 mouseup 1");
        gallery.WaitUntil("a longer bar", () => screen.ColorAt(150, 373) == Marigold);

        screen.Do("mousemove 100 330 click 1 type HHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHH");
        // Of the 100 pixels from x = 60 to 159, more than 10 must be light; the limit of 5 below
        // leaves room for the caret.
        gallery.WaitUntil("a full field", () => CountWhite() > 10);
        screen.Do("key ctrl+a key BackSpace");
        gallery.WaitUntil("an empty field, but for the caret", () => CountWhite() < 5);

        screen.Do("mousemove 630 330 click 1");
        gallery.WaitUntil("a menu", () => screen.ColorAt(570, 440) == 0x16202C);
        screen.Do("mousemove 600 371 click 1");
        gallery.WaitUntil("no menu", () => screen.ColorAt(570, 440) != 0x16202C);

        // Counts the white pixels of typed text; the hint in an empty field is grey.
        int CountWhite() => Enumerable.Range(60, 100).Count(x => (screen.ColorAt(x, 330) & 0xFF) > 0xE0);
    }
}
