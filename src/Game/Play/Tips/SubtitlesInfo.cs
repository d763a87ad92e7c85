namespace Veyra.Play.Tips;

/// A line at the bottom of the screen. The lowest order is shown: 1 in scenes, 2 in talks, 3 for the goal.
public struct SubtitlesInfo(int order, string content, float time, int fontSize = 0)
{
    public int order = order;
    public string content = content;

    /// What is left of its time, in seconds. Without one it stays until it is removed.
    public float time = time;
    public bool hasLife = time > 0;
    public int id;

    /// Below 1 it is as large as usual.
    public int fontSize = fontSize;
}
