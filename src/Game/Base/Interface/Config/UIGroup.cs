/*
 * Names the panel groups; None is zero, but PanelConfig starts with Root.
 */
namespace Veyra.Base.Interface;

public enum UIGroup { None, Root, Phone, Manufacturer, SignUp, Setting, Hyper, Wolf, Hero, MenuNav, Healing }
