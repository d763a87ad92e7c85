/*
 * Auto must stay first, because Length.Auto is the default value of Length.
 */
namespace Engine.Interface;

public enum LengthUnit : byte { Auto, Pixels, Percent }
