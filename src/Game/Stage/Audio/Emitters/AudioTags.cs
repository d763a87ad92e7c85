/*
 * Bit flags that AudioTag carries and TriggerHandler tests against its MatchTags.
 */
namespace Veyra.Stage.Audio.Emitters;

[Flags]
public enum AudioTags { None = 0, Camera = 1, Player = 2, Enemy = 4, Ground = 8, Water = 16, AllTags = 512 }
