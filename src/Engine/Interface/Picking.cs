/*
 * Picking mode of an element; Root sets itself to Ignore when constructed.
 */
namespace Engine.Interface;

public enum Picking { Position, Ignore }
