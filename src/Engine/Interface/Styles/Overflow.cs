/*
 * Whether content that reaches beyond an element's box is shown or cut off.
 */
namespace Engine.Interface;

public enum Overflow { Visible, Hidden }
