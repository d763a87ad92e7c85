/*
 * Names the picture presets from low to high; DeviceQualitySettings uses their numbers as indexes.
 */
namespace Veyra.Gameplay.Modules;

public enum PresetQuality { Low, Medium, High, Ultra }
