namespace Veyra.Play.Tips;

/// <summary>An alert has a red plate.</summary>
public enum ToastType
{
    Normal, Alert,
}
