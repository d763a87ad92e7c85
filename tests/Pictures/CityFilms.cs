/*
 * Plays the missions' films in the city one after another and saves a sheet of pictures for each.
 * Take opens stage, city and HUD once, then moves the player to the place of a film before it
 * starts, so that the surroundings are loaded.
 */
using Engine.Assets;
using PicturesTests.Walking;

namespace PicturesTests;

/// <summary>
/// Saves the films of missions at their places in the city, each as a sheet of moments: PicturesTests --films FOLDER 1|2 [ROW...]
/// </summary>
static class CityFilms
{
    const double Step = 0.8;

    internal static void Take(string folder, uint gender, string[] films)
    {
        Stage.Open(1280, 720);
        var content = PictureTest.BuildContent();
        TestGround.Enter(content, new Vector3(0, 200.02f, 0), gender);
        // The top of this box is at height 200, just under the player, who needs something to
        // stand on until the city is there.
        TestGround.Box(new Vector3(0, 199.5f, 0), new Vector3(4, 1, 4));
        TestGround.WaitFor(SceneManager.CreateInstance());
        TestGround.WaitFor(CityManager.CreateInstance());
        Wait(PlayHud.Open(gender));
        foreach (var (id, film) in Veyra.Config.ConfigLoader.CutSceneMap.OrderBy(static row => row.Key))
        {
            // Films without a position are left out. An empty list of ids means all the others.
            if (film.position == default || films.Length > 0 && !films.Contains($"{id}"))
                continue;
            TestGround.WaitFor(PlayerAt(film.position));
            var sheet = new List<Picture>();
            var start = Time.Now;
            var playing = CutSceneManager.Play(id);
            while (!playing.IsCompleted)
            {
                // The first picture comes after 0.4 s and the others 0.8 s apart: at 0.4, 1.2, 2.0
                // and so on.
                TestGround.Hold("", sheet.Count == 0 ? 0.4 : Step, Engine.Interface.Roots.Update);
                // The film may have ended during the hold, and then there is nothing of it left to
                // show.
                if (!playing.IsCompleted)
                    sheet.Add(Graphics.Read());
            }
            Console.WriteLine($"{film.prefab}: {Time.Now - start:0.0} s");
            Sheet.Of(sheet, 3).Save(Path.Combine(folder, $"{id}-{gender}.png"));
        }
    }

    static async Task PlayerAt(Vector3 place)
    {
        await SceneManager.Arrive(1, place, Veyra.Protocol.SceneTypeEnumProto.City, waitAllLoaded: true);
        PlayerManager.Controller!.SetPosition(place);
    }

    /// <summary>
    /// Keeps game and interface running while it waits, as the task may depend on them, and passes
    /// on its exception.
    /// </summary>
    static void Wait(Task task)
    {
        while (!task.IsCompleted)
            TestGround.Hold("", 1 / 60d, Engine.Interface.Roots.Update);
        task.GetAwaiter().GetResult();
    }
}
