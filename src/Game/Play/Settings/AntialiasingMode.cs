/*
 * Offers no antialiasing or a fast approximation of it.
 */
namespace Veyra.Play.Settings;

public enum AntialiasingMode { None, FastApproximate }
