using Silk.NET.OpenAL;

namespace Engine.Sound;

/// The device's filter for muffled sounds and its room for echoes. Absent on a device without effects.
sealed unsafe class SoundEffects
{
    const int FilterType = 0x8001, LowPass = 1, LowPassGain = 1, LowPassGainHigh = 2;
    const int EffectType = 0x8001, Reverb = 1, ReverbDecay = 5, SlotEffect = 1;
    const int DirectFilter = 0x20005, SendFilter = 0x20006;

    readonly AL al;
    readonly uint filter, slot, echoFilter;
    readonly delegate* unmanaged<uint, int, float, void> setFilter;

    SoundEffects(AL al)
    {
        this.al = al;
        setFilter = (delegate* unmanaged<uint, int, float, void>)al.GetProcAddress("alFilterf");
        var setFilterKind = (delegate* unmanaged<uint, int, int, void>)al.GetProcAddress("alFilteri");
        filter = Make("alGenFilters");
        echoFilter = Make("alGenFilters");
        setFilterKind(filter, FilterType, LowPass);
        setFilterKind(echoFilter, FilterType, LowPass);
        var effect = Make("alGenEffects");
        ((delegate* unmanaged<uint, int, int, void>)al.GetProcAddress("alEffecti"))(effect, EffectType, Reverb);
        ((delegate* unmanaged<uint, int, float, void>)al.GetProcAddress("alEffectf"))(effect, ReverbDecay, 1.3f);
        slot = Make("alGenAuxiliaryEffectSlots");
        ((delegate* unmanaged<uint, int, int, void>)al.GetProcAddress("alAuxiliaryEffectSloti"))(slot, SlotEffect, (int)effect);
    }

    public static SoundEffects? Find(AL al) => al.GetProcAddress("alGenFilters") == 0 ? null : new SoundEffects(al);

    public void Apply(uint source, float clearness, float echo)
    {
        setFilter(filter, LowPassGain, 1);
        setFilter(filter, LowPassGainHigh, Math.Clamp(clearness, 0, 1));
        al.SetSourceProperty(source, (SourceInteger)DirectFilter, (int)filter);
        setFilter(echoFilter, LowPassGain, Math.Clamp(echo, 0, 1));
        al.SetSourceProperty(source, (SourceVector3)SendFilter, (int)(echo > 0 ? slot : 0), 0, (int)echoFilter);
    }

    uint Make(string function)
    {
        uint made;
        ((delegate* unmanaged<int, uint*, void>)al.GetProcAddress(function))(1, &made);
        return made;
    }
}
