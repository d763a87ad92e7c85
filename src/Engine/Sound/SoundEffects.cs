/*
 * Muffles the direct sound of a source and sends its echo to one of two reverb slots. Find yields
 * null if the device offers no filters. SlotFor picks the slot for a room, retuning it if it
 * served another, and Apply takes the index it returns. Both filters are shared by all sources, so
 * Apply sets them anew on each call.
 */
using Silk.NET.OpenAL;

namespace Engine.Sound;

/// <summary>The low-pass filter of the device for muffled sounds, and two reverb effects for the rooms that are audible.</summary>
sealed unsafe class SoundEffects
{
    const int FilterType = 0x8001, LowPass = 1, LowPassGain = 1, LowPassGainHigh = 2;
    const int EffectType = 0x8001, Reverb = 1, ReverbDecay = 5, SlotEffect = 1;
    const int DirectFilter = 0x20005, SendFilter = 0x20006;

    /// <summary>Reverberation time in seconds on a street.</summary>
    const float OutdoorEcho = 1.3f;

    /// <summary>Seconds after the last use until a reverb effect may be used for another room.</summary>
    const double Rest = 2;

    readonly AL al;
    readonly uint filter, echoFilter;
    readonly (uint Slot, uint Effect)[] slots;
    readonly (SoundRoom? Room, double LastUse)[] users = [(null, double.MinValue), (null, double.MinValue)];
    readonly delegate* unmanaged<uint, int, float, void> setFilter, setEffect;
    readonly delegate* unmanaged<uint, int, int, void> setSlot;

    SoundEffects(AL al)
    {
        this.al = al;
        setFilter = (delegate* unmanaged<uint, int, float, void>)al.GetProcAddress("alFilterf");
        setEffect = (delegate* unmanaged<uint, int, float, void>)al.GetProcAddress("alEffectf");
        setSlot = (delegate* unmanaged<uint, int, int, void>)al.GetProcAddress("alAuxiliaryEffectSloti");
        var setFilterKind = (delegate* unmanaged<uint, int, int, void>)al.GetProcAddress("alFilteri");
        filter = Make("alGenFilters");
        echoFilter = Make("alGenFilters");
        setFilterKind(filter, FilterType, LowPass);
        setFilterKind(echoFilter, FilterType, LowPass);
        // Makes one pair for each entry of users. The street tuning below matches the null rooms
        // there, so a first SlotFor(null) needs no retuning.
        slots = [.. users.Select(_ => (Make("alGenAuxiliaryEffectSlots"), Make("alGenEffects")))];
        foreach (var (slot, effect) in slots)
        {
            ((delegate* unmanaged<uint, int, int, void>)al.GetProcAddress("alEffecti"))(effect, EffectType, Reverb);
            Tune(slot, effect, OutdoorEcho);
        }
    }

    public static SoundEffects? Find(AL al) => al.GetProcAddress("alGenFilters") == 0 ? null : new SoundEffects(al);

    /// <summary>Returns the index of the reverb effect for a room, or -1 if both are used for other rooms.</summary>
    public int SlotFor(SoundRoom? room)
    {
        // Prefers the slot that already has this room, then the one unused for longer. A tie gives
        // 1.
        var chosen = users[0].Room == room ? 0 : users[1].Room == room ? 1 : users[0].LastUse < users[1].LastUse ? 0 : 1;
        if (users[chosen].Room != room)
        {
            // Retuning would change the echo of sounds still using the slot. After a last use at
            // 10 s, another room gets -1 at 11 s and the slot from 12 s on.
            if (Time.UnscaledNow - users[chosen].LastUse < Rest)
                return -1;
            Tune(slots[chosen].Slot, slots[chosen].Effect, room?.EchoSeconds ?? OutdoorEcho);
        }
        users[chosen] = (room, Time.UnscaledNow);
        return chosen;
    }

    /// <summary>
    /// Attaching a filter copies its values to the source, so they must be set before that. A slot
    /// of -1 sends the echo nowhere.
    /// </summary>
    public void Apply(uint source, float clearness, float echo, int slot)
    {
        setFilter(filter, LowPassGain, 1);
        setFilter(filter, LowPassGainHigh, clearness);
        al.SetSourceProperty(source, (SourceInteger)DirectFilter, (int)filter);
        setFilter(echoFilter, LowPassGain, Math.Clamp(echo, 0, 1));
        setFilter(echoFilter, LowPassGainHigh, clearness);
        al.SetSourceProperty(source, (SourceVector3)SendFilter, slot < 0 ? 0 : (int)slots[slot].Slot, 0, (int)echoFilter);
    }

    void Tune(uint slot, uint effect, float seconds)
    {
        setEffect(effect, ReverbDecay, Math.Clamp(seconds, 0.1f, 20));
        // The slot keeps a copy of the effect, so a new decay only takes hold when the effect is
        // attached again.
        setSlot(slot, SlotEffect, (int)effect);
    }

    uint Make(string function)
    {
        uint made;
        ((delegate* unmanaged<int, uint*, void>)al.GetProcAddress(function))(1, &made);
        return made;
    }
}
