/*
 * Turns a change of cash into turning digits, a sound and a line with the gain or loss.
 * StartChanged sets up the wheels' movement and the end time, OnUpdate advances the clock and Draw
 * places the digit strips from it. Once the time reaches end, the true hundredths replace the
 * flickering ones; Rest seconds later the panel hides and drops its lines. OnOpen must have run
 * before, since it builds the wheels and the timing plan.
 */
using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Hud;

/// <summary>
/// Counter whose digits turn whenever the player's cash changes. While it is visible, it replaces the plain number of the HUD.
/// </summary>
public sealed class TokenPanel : UIPanel<TokenView>
{
    /// <summary>Height of a digit in pixels.</summary>
    const float DigitHeight = 40;

    /// <summary>Seconds for which the counter stays after its digits have stopped.</summary>
    const float Rest = 2;

    /// <summary>Shortest time in seconds for which the digits turn.</summary>
    const float Least = 1;
    const float FlickerTime = 0.06f;

    static readonly Color gain = ColorEx.FromByteValues(111, 203, 127), loss = ColorEx.FromByteValues(255, 94, 88);

    /// <summary>
    /// Ones first, so that an index here means the same digit as in rolling.
    /// </summary>
    readonly List<(Element Group, Element Strip)> wheels = [];
    readonly List<(AddTokenWidget Tip, long Money)> tips = [];
    (double, double)[] plan = [];
    RollingDigit[] rolling = [];
    /// <summary>
    /// Seconds since the last StartChanged, and the moment at which the digits stop. A negative end
    /// means that nothing is running.
    /// </summary>
    double time, end = -1;
    /// <summary>
    /// The target is in hundredths, shownFrom in whole units.
    /// </summary>
    long target, shownFrom;
    string sound = "";
    bool isRolling;

    public override bool GoBack() => false;

    /// <summary>Starts the counter. If it is still turning, it goes on from the number that it shows.</summary>
    internal void StartChanged(long before, long now)
    {
        // Has to come before the next two assignments, because Shown reads the old time and the
        // old wheels.
        var from = isRolling ? Shown() : before / 100;
        (shownFrom, target, time, isRolling) = (from, now, 0, true);
        rolling = RollingDigit.Between(from, now / 100, plan);
        var ends = rolling.Where(static wheel => wheel.Steps != 0).Select(static wheel => wheel.Start + wheel.Time);
        // If no wheel turns, as from 1050 to 1075 hundredths, the counter still runs for Least
        // seconds.
        end = Math.Max(ends.DefaultIfEmpty(0).Max(), Least);
        RootElement!.IsShown = true;
        EventManager.SendEvent(InventoryEvents.TokenShown, true);
        AudioManager.Stop2DAudio(sound);
        // The highest turning wheel picks the sound: up to the hundreds S, thousands and ten
        // thousands M, above that L. Without a turning wheel the index is -1, which also gives S.
        sound = Array.FindLastIndex(rolling, static wheel => wheel.Steps != 0) switch
        {
            < 3 => "UI_MoneyChange_S",
            < 5 => "UI_MoneyChange_M",
            _ => "UI_MoneyChange_L",
        };
        AudioManager.Play2DAudio(sound);
        Tell(now - before);
        Draw();
    }

    /// <summary>Shows the gain or loss. Small amounts that follow each other in the same direction are added up.</summary>
    void Tell(long change)
    {
        // Looks at the last line alone: +500 and then +200 become +700, but a following -100 gets
        // its own line.
        if (tips.Count > 0 && tips[^1] is var (last, sum) && sum > 0 == change > 0)
        {
            last.SetInfo(sum + change, change > 0 ? gain : loss);
            tips[^1] = (last, sum + change);
        }
        else if (UIManager.CreateWidgetSync<AddTokenWidget>() is { } tip)
        {
            tip.SetInfo(change, change > 0 ? gain : loss);
            View.tokenContentGroup.Add(tip.RootElement!);
            tips.Add((tip, change));
        }
    }

    protected override async Task OnOpen()
    {
        plan = [.. ConfigLoader.TokenMap.Values.OrderBy(static row => row.id)
            .Select(static row => (row.startTime / 1000d, row.costTime / 1000d))];
        foreach (var group in new[] { View.onesGroup, View.tensGroup, View.hundredsGroup, View.thousandsGroup, View.tenThousandsGroup,
            View.hundredThousandsGroup, View.millionsGroup, View.tenMillionsGroup, View.hundredMillionsGroup, View.billionsGroup,
            View.tenBillionsGroup, View.hundredBillionsGroup })
        {
            var strip = new Element();
            // The second 0 at position 10 lets a strip move on from 9 to 0 without a gap.
            for (var digit = 0; digit <= 10; digit++)
            {
                var label = new MLabel { Written = $"{digit % 10}" };
                label.AddClass("wheel-digit");
                strip.Add(label);
            }
            group.Add(strip);
            wheels.Add((group, strip));
        }
        await UIManager.PreloadWidget<AddTokenWidget>();
        RootElement!.IsShown = false;
    }

    /// <summary>Opens invisibly: the counter appears when the cash changes.</summary>
    protected override Task OnShow()
    {
        RootElement!.IsShown = false;
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (end < 0)
            return;
        time += deltaTime;
        if (isRolling)
            Draw();
        if (isRolling && time >= end)
        {
            // Cleared before Draw, which then takes the final positions and the real hundredths.
            isRolling = false;
            AudioManager.Stop2DAudio(sound);
            AudioManager.Play2DAudio($"{sound}_Stop");
            Draw();
        }
        if (time < end + Rest)
            return;
        end = -1;
        foreach (var (tip, _) in tips)
        {
            View.tokenContentGroup.Remove(tip.RootElement!);
            tip.Clear();
        }
        tips.Clear();
        RootElement!.IsShown = false;
        EventManager.SendEvent(InventoryEvents.TokenShown, false);
    }

    protected override void OnClear()
    {
        foreach (var (tip, _) in tips)
            tip.Clear();
    }

    long Shown()
    {
        var sum = 0L;
        for (var i = rolling.Length - 1; i >= 0; i--)
            sum = sum * 10 + (int)rolling[i].At(time);
        return sum;
    }

    void Draw()
    {
        // While turning, the larger number counts: from 1200 to 900 the thousands stay visible
        // until the digits stop.
        var greatest = Math.Max(isRolling ? Math.Max(shownFrom, target / 100) : target / 100, 0);
        var power = 1L;
        for (var i = 0; i < wheels.Count && i < rolling.Length; i++, power *= 10)
        {
            var (group, strip) = wheels[i];
            group.IsShown = i == 0 || greatest >= power;
            // Position 3.5 moves the strip up by 140 pixels, halfway between 3 and 4.
            strip.Style.Top = -DigitHeight * (float)rolling[i].At(isRolling ? time : double.MaxValue);
        }
        View.comma1Label.IsShown = greatest >= 1_000;
        View.comma2Label.IsShown = greatest >= 1_000_000;
        View.comma3Label.IsShown = greatest >= 1_000_000_000;
        // Steps 1, 2 and 3 of the flicker give 37, 74 and 12; at rest, a target of 12345 gives 45.
        View.decimalLabel.Written = isRolling ? $"{(int)(time / FlickerTime) * 37 % 99:D2}" : $"{target % 100:D2}";
    }
}
