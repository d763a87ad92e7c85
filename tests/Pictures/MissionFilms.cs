using Engine.Interface;
using PicturesTests.Walking;
using Veyra.Play.Phone.Jobs;
using static PicturesTests.Walking.PlayHud;

namespace PicturesTests;

/// <summary>The films in which the player's own character appears, and the list of all work with one job opened.</summary>
public class MissionFilms : CoursePicture
{
    protected override Picture Take()
    {
        Camera.Object.DestroyNow();
        TestGround.Enter(content, new Vector3(0, 0.02f, -8));
        for (var opening = Open(); !opening.IsCompleted;)
            Wait(1 / 60d);
        var sheet = new List<Picture>();
        foreach (var (film, seconds) in new[] { (2, 1.6), (1, 2) })
        {
            CutSceneManager.Play(film).Forget();
            Wait(seconds);
            sheet.Add(Graphics.Read());
            Wait(4);
        }
        // The player has already finished this job once, so it pays less now.
        TaskManager.UpdateTaskChainsInfo(new() { TaskChainId = 2, TaskChainEntry = 2, Pay = 2000 });
        UIManager.Open<JobHuntPanel>().Forget();
        Wait(1.5);
        sheet.Add(Graphics.Read());
        UIManager.Open<JobHuntDetailPanel>().Forget();
        Wait(0.5);
        UIManager.TryGetPanel<JobHuntDetailPanel>(PanelEnum.JobHuntDetail, out var detail);
        detail!.SetData(Veyra.Config.ConfigLoader.WorkAppMap[2]);
        Wait(1);
        sheet.Add(Graphics.Read());
        return Sheet.Of(sheet, 2);
    }

    static void Wait(double seconds) => TestGround.Hold("", seconds, Roots.Update);
}
