/*
 * Measures frames with a FrameRateCounter and writes its figures into a label. Reset clears the
 * counter and starts a short delay; after that, Update counts each frame but renews the text less
 * often. Show only changes visibility, so a new measurement needs Reset as well.
 */
using System.Globalization;
using CitySim.Gameplay;
using Engine.Interface;

namespace Veyra.Play.Workshop;

/// <summary>Shows the frame rate: current, average, minimum and maximum since the scene was ready.</summary>
sealed class RatePanel
{
    const double Refresh = 0.25, Delay = 0.2;

    readonly Root root = new() { CanvasHeight = 1080 };
    readonly FrameRateCounter counter = new();
    readonly Label rates;
    double shownAt, beginsAt;

    internal RatePanel()
    {
        root.AddSheet(Layouts.Sheet("UI/Common.css"));
        var plate = Plate.Add(root, null, 24, 260);
        plate.Picking = Picking.Ignore;
        Plate.Pad(plate);
        rates = Plate.AddNote(plate);
        Reset();
    }

    internal void Show(bool isShown)
    {
        if (isShown)
            Roots.Show(root);
        else
            Roots.Hide(root);
    }

    internal void Reset()
    {
        counter.Reset();
        beginsAt = Time.UnscaledNow + Delay;
    }

    /// <summary>Updates the values. Called once per frame.</summary>
    internal void Update()
    {
        // Frames during the delay are not counted, so slow ones right after a reset don't lower
        // the minimum.
        if (Time.UnscaledNow < beginsAt)
            return;
        counter.Tick(Time.UnscaledDelta);
        if (Time.UnscaledNow < shownAt + Refresh)
            return;
        shownAt = Time.UnscaledNow;
        rates.Text = $"{Rate(counter.Current)} frames a second\nAverage {Rate(counter.Average)}\n"
            + $"Least {Rate(counter.Minimum)}, most {Rate(counter.Maximum)}\n"
            + $"Slowest 1 %: {Rate(counter.OnePercentLow)}\nSlowest 0.1 %: {Rate(counter.OnePerMilleLow)}";
    }

    /// <summary>
    /// Zero, negative and NaN rates give "NaN", because the comparison is false for them. High
    /// rates are capped, so 1500 is shown as 999.9.
    /// </summary>
    static string Rate(float rate) => rate > 0 ? MathF.Min(rate, 999.9f).ToString("0.0", CultureInfo.InvariantCulture) : "NaN";
}
