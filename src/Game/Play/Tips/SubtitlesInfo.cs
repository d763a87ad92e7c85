namespace Veyra.Play.Tips;

/// <summary>A subtitle. The one with the lowest order is shown: 1 in cut scenes, 2 in dialogues, 3 for the goal of a mission.</summary>
public struct SubtitlesInfo(int order, string content, float time, int fontSize = 0)
{
    public int order = order;
    public string content = content;

    /// <summary>Seconds until the subtitle disappears. With 0 or less it stays until it is removed.</summary>
    public float time = time;
    public bool hasLife = time > 0;
    public int id;

    /// <summary>Font size in pixels; below 1 for the usual size.</summary>
    public int fontSize = fontSize;

    /// <summary>Returns a spoken line with the name of its speaker in front.</summary>
    public static string Say(string? speaker, string words) => $"<color=#FFB224>{speaker}</color>  {words}";
}
