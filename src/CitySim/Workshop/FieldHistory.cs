namespace CitySim.Workshop;

/// <summary>Keeps the last states of a field for undo and redo.</summary>
public sealed class FieldHistory
{
    const int Steps = 50;

    readonly List<string> texts = [];
    int at = -1;

    /// <summary>Adds the state after a change and removes all undone steps. Returns false if nothing has changed.</summary>
    public bool Note(RoadField field)
    {
        var text = FieldText.Write(field);
        if (at >= 0 && texts[at] == text)
            return false;
        texts.RemoveRange(at + 1, texts.Count - at - 1);
        texts.Add(text);
        if (texts.Count > Steps + 1)
            texts.RemoveAt(0);
        at = texts.Count - 1;
        return true;
    }

    /// <summary>Returns the state this many steps ahead, or back if negative. Null if there is none.</summary>
    public RoadField? Go(int steps) => at + steps >= 0 && at + steps < texts.Count ? FieldText.Read(texts[at += steps]) : null;
}
