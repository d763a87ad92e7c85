namespace Veyra.Play.Tips;

/// <summary>Style of a tip. An alert has a red background.</summary>
public enum ToastType
{
    Normal, Alert,
}
