/*
 * What a trigger is for; None is the default when unset.
 */
namespace CitySim.Gameplay;

public enum TriggerType { None, LoadScene, Item }
