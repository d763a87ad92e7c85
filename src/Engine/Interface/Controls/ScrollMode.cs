/*
 * Names the directions in which a ScrollView can move its content.
 */
namespace Engine.Interface;

public enum ScrollMode { Vertical, Horizontal, Both }
