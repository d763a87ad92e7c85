using Engine.Input;

namespace Engine.Interface;

/// <summary>
/// Moves the focus between clickable elements by keys: Tab in order, and arrow keys to the nearest element in that direction. Enter clicks
/// the focused element, or the main button if nothing has the focus. If there is no main button, a gamepad's first press sets the focus.
/// </summary>
static class FocusKeys
{
    /// <summary>Pointer id for clicks by keyboard.</summary>
    const int Finger = -1;

    /// <summary>Style class of the main button. A screen has at most one.</summary>
    const string MainButton = "primary";

    /// <summary>Style class of main buttons that spend money. Enter presses them only once they have the focus.</summary>
    const string PayingButton = "pays";

    /// <summary>Style class of the chosen element of a list.</summary>
    const string Chosen = "selected";

    /// <summary>Position of the right stick from 0 to 1 below which it scrolls nothing.</summary>
    const float StickRest = 0.2f;

    /// <summary>Units per second by which the right stick scrolls when it is fully pushed.</summary>
    const float StickSpeed = 1800;

    static readonly List<Element> stops = [];

    internal static void Take(in InputEvent input)
    {
        // Skips key presses while the mouse controls the view or the pointer is only shown while Alt is held.
        if (Cursor.Lock == CursorLock.Locked || Devices.IsDown(Key.LeftAlt))
            return;
        if (input.Key is Key.Enter or Key.NumpadEnter)
            Press(input);
        else if (input.Kind == InputKind.KeyDown && input.Key == Key.Tab)
            Go(Focus.IsShiftDown ? -1 : 1);
        else if (input.Kind == InputKind.KeyDown && !Focus.LeavesArrows
            && DirectionOf(input.Key) is var direction && direction != Vector2.Zero)
            Go(direction);
    }

    internal static Vector2 DirectionOf(Key key) => key switch
    {
        Key.Left => -Vector2.UnitX,
        Key.Right => Vector2.UnitX,
        Key.Up => -Vector2.UnitY,
        Key.Down => Vector2.UnitY,
        _ => default,
    };

    static void Press(in InputEvent input)
    {
        if (input.IsRepeat)
            return;
        var isDown = input.Kind == InputKind.KeyDown;
        var pressed = Focus.Current is { } current && CanReach(current) ? current : FindMain();
        if (pressed?.HasClass(PayingButton) == true && pressed != Focus.Current)
        {
            if (isDown)
                Focus.Set(pressed);
        }
        else if (pressed != null)
            Pointers.Take(new InputEvent(isDown ? InputKind.PointerDown : InputKind.PointerUp, (int)MouseButton.Left)
                { Device = Finger, Position = CenterOf(pressed) });
        else if (isDown && input.Device != 0 && !Focus.IsStickKept && !ShowsMain())
            Focus.Set(FindFirst());
    }

    static void Go(int step)
    {
        if (FindStops() is not { Count: > 0 and var count } all)
            return;
        var at = all.IndexOf(Focus.Current!);
        Focus.Set(all[at < 0 ? step > 0 ? 0 : count - 1 : (at + step + count) % count]);
    }

    static void Go(Vector2 direction)
    {
        // Without a focus, or if the focused element is covered, the search starts from the chosen element of a list or the main button.
        if ((Focus.Current is { } last && (CanReach(last) || IsScrolledAway(last)) ? last : FindChosen() ?? FindMain()) is not { } current)
        {
            Focus.Set(FindFirst());
            return;
        }
        if (current is Slider slider && direction.X != 0 && CanReach(current))
        {
            slider.Step((int)direction.X);
            return;
        }
        var list = ListAround(current);
        var nearest = FindNearest(current, direction, FindStops());
        // Prefers the next row of a list to elements below the list, even if that row is scrolled out of view.
        if (list != null && !list.Holds(nearest) && direction.X != 0 == (list.Mode == ScrollMode.Horizontal))
            nearest = FindNearest(current, direction, FindStops(list)) ?? nearest;
        // The main button is often below a long list. Where nothing is beside the list, it can be left sideways to that button.
        else if (list?.Holds(nearest) == false && (nearest == null || Gap(current, nearest, direction) >= 0)
            && FindMain() is { } main && !list.Holds(main))
            nearest = main;
        if (nearest != null)
        {
            if (list?.Holds(nearest) == true)
                list.ScrollTo(nearest);
            Focus.Set(nearest);
        }
        else if (current != Focus.Current)
            Focus.Set(current);
        else
            list?.Offset += direction * list.WheelStep;
    }

    /// <summary>
    /// Scrolls the list around the focused element with the gamepad's right stick, or the topmost list if that one has nothing to scroll.
    /// </summary>
    internal static void Scroll()
    {
        if (Cursor.Lock == CursorLock.Locked || Devices.PadInHand is not { RightStick: var way } || way.Length() < StickRest)
            return;
        var list = Focus.Current is { } current && CanReach(current) ? ListAround(current) : null;
        var room = FindRoom();
        for (var i = Roots.Shown.Count - 1; i >= 0 && list is not { CanScroll: true }; i--)
            foreach (var element in Roots.Shown[i].Walk())
                if (element is ScrollView { CanScroll: true } other && room?.Holds(other) != false && !IsCovered(other))
                    list = other;
        list?.Offset += new Vector2(way.X, -way.Y) * (way.Length() * StickSpeed * Time.UnscaledDelta);
    }

    static Element? FindNearest(Element from, Vector2 direction, List<Element> all)
    {
        var nearest = (Element?)null;
        var shortest = float.PositiveInfinity;
        var start = from.WorldBox.Center;
        foreach (var stop in all)
        {
            var ahead = Vector2.Dot(stop.WorldBox.Center - start, direction);
            // Elements in the same row or column are preferred.
            var gap = Gap(from, stop, direction);
            var length = gap < 0 ? ahead : ahead + 3 * gap + 2000;
            if (stop != from && ahead > 1 && length < shortest)
            {
                nearest = stop;
                shortest = length;
            }
        }
        return nearest;
    }

    /// <summary>Returns the distance between two elements across a direction; negative if they are in the same row or column.</summary>
    static float Gap(Element one, Element other, Vector2 direction)
    {
        var (box, start) = (other.WorldBox, one.WorldBox);
        var aside = Vector2.Abs(box.Center - start.Center) - (box.Size + start.Size) / 2;
        return direction.X != 0 ? aside.Y : aside.X;
    }

    static ScrollView? ListAround(Element element)
    {
        for (var above = element.Parent; above != null; above = above.Parent)
            if (above is ScrollView list)
                return list;
        return null;
    }

    /// <summary>Returns true if the screen has a main button, even if it is disabled.</summary>
    static bool ShowsMain() => Roots.Shown.Any(static root => root.Walk().Any(button =>
        button.HasClass(MainButton) && IsLaidOut(button, root) && !IsCovered(button)));

    static Element? FindMain() => FindStops().Find(static stop => stop.HasClass(MainButton));

    /// <summary>Returns where to begin on a screen without a main button: in its list, if it has one.</summary>
    static Element? FindFirst() =>
        FindChosen() ?? FindStops().Find(static stop => ListAround(stop) != null) ?? stops.FirstOrDefault();

    static Element? FindChosen() => FindStops().Find(static stop => stop.HasClass(Chosen) && ListAround(stop) != null);

    static List<Element> FindStops()
    {
        stops.Clear();
        var room = FindRoom();
        foreach (var root in Roots.Shown)
            foreach (var element in root.Walk())
                if (element.IsStop && room?.Holds(element) != false && IsSeen(element) && CanReach(element))
                    stops.Add(element);
        return stops;
    }

    /// <summary>Returns the element that the focus can't leave: one around the focused element, the topmost such root, or null.</summary>
    static Element? FindRoom()
    {
        for (var above = Focus.Current; above != null; above = above.Parent)
            if (above.KeepsFocus)
                return above;
        for (var i = Roots.Shown.Count - 1; i >= 0; i--)
            if (Roots.Shown[i].KeepsFocus)
                return Roots.Shown[i];
        return null;
    }

    /// <summary>Returns all elements of a list that can have the focus, including those scrolled out of view.</summary>
    static List<Element> FindStops(ScrollView list)
    {
        stops.Clear();
        foreach (var element in list.ContentContainer.Walk())
            if (element.IsStop && element.IsEnabled && IsLaidOut(element, list) && IsSeen(element))
                stops.Add(element);
        return stops;
    }

    /// <summary>
    /// Returns true if the element or a part of it draws anything. Screens have invisible buttons behind their panels, which close them
    /// when the player clicks beside a panel; the focus would disappear there.
    /// </summary>
    static bool IsSeen(Element element)
    {
        if (element[StyleProperty.Display].Number != 0 || element[StyleProperty.Opacity].Number <= 0)
            return false;
        if (element[StyleProperty.Visibility].Number == 0 && (element.IsPainted || element[StyleProperty.BackgroundColor].Color.A > 0
            || element[StyleProperty.BackgroundImage].Object != null))
            return true;
        return element.ChildList.Exists(IsSeen);
    }

    static bool IsLaidOut(Element element, Element within)
    {
        for (var above = element; above != within; above = above.Parent!)
            if (above[StyleProperty.Display].Number != 0)
                return false;
        return true;
    }

    static bool IsScrolledAway(Element element) =>
        ListAround(element) is { } list && !list.WorldBox.Contains(element.WorldBox.Center) && !IsCovered(list);

    /// <summary>Returns true if another element is in front of the middle of this one, such as a dialog.</summary>
    internal static bool IsCovered(Element element) =>
        Pointers.PickAt(CenterOf(element)) is { } hit && !element.Holds(hit) && !hit.Holds(element) && !IsScrolledAway(element);

    /// <summary>Returns true if a pointer could click the element: it is visible, enabled and not covered.</summary>
    static bool CanReach(Element element)
    {
        for (var above = element; above != null; above = above.Parent)
            if (!above.IsEnabled)
                return false;
        return element.Root != null && element.Holds(Pointers.PickAt(CenterOf(element)));
    }

    static Vector2 CenterOf(Element element)
    {
        var center = element.WorldBox.Center;
        return element.Root?.ToScreen?.Invoke(center) ?? center * (element.Root?.PixelsPerUnit ?? 1);
    }
}
