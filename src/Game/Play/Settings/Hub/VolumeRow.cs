/*
 * Keeps a slider, its label and its two icons in step with one volume. Dragging runs Try, which
 * shows and previews the value; releasing the slider or clicking the icon runs Keep, which also
 * applies it.
 */
using Engine.Interface;

namespace Veyra.Play.Settings;

/// <summary>A volume with its slider and a button that mutes it. Volumes are in percent; the slider goes from 0 to 1.</summary>
sealed class VolumeRow
{
    readonly MSlider slider;
    readonly MLabelPro label;
    readonly Element sound, mute;
    readonly Action<int> preview;
    readonly Action apply;
    /// <summary>
    /// The volume that unmuting restores. It starts at full, for a row that is already muted when
    /// created.
    /// </summary>
    float lastVolume = 1;

    internal VolumeRow(MSlider slider, MLabelPro label, Element sound, Element mute, Element sign, int volume, Action<int> preview,
        Action apply)
    {
        this.slider = slider;
        this.label = label;
        this.sound = sound;
        this.mute = mute;
        this.preview = preview;
        this.apply = apply;
        slider.Value = volume / 100f;
        // Only shows the stored volume; nothing is previewed, since it is already in force.
        Show(slider.Value);
        slider.onDragging = Try;
        slider.onDraggingEnd = Keep;
        sign.On<ClickEvent>(_ => Toggle());
    }

    void Toggle()
    {
        // At 0.4, a click remembers 0.4 and sets 0; the next click brings 0.4 back. Below 0.01
        // counts as muted, as in Show.
        var volume = slider.Value >= 0.01f ? 0 : lastVolume;
        if (volume == 0)
            lastVolume = slider.Value;
        slider.Value = volume;
        Keep(volume);
        MToggle.PlaySound?.Invoke(volume > 0);
    }

    void Keep(float volume)
    {
        Try(volume);
        apply();
    }

    void Try(float volume)
    {
        Show(volume);
        preview((int)(volume * 100));
    }

    void Show(float volume)
    {
        label.value = $"{volume * 100:F0}";
        var isHeard = volume >= 0.01f;
        sound.IsShown = isHeard;
        mute.IsShown = !isHeard;
    }
}
