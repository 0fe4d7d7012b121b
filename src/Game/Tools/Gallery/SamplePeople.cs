/*
 * Makes players and their pictures out of plain numbers, so the same index gives the same player
 * each time. Pages come after a delay, and fail while IsBroken is set. The callback form of
 * LoadPage wraps the task form, so both share delay and failure. LoadAvatar reads the number back
 * from an id and paints the face with Paint.
 */
using Quorvane.Engine;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Tools;

/// <summary>Players for the gallery, as slow and unreliable as a bad line brings them.</summary>
sealed class SamplePeople(int count) : IPageSource<VornPlayer>, IPagedItemSource<VornPlayer>
{
    [SharedByWorlds("Constant.")]
    static readonly string[] Names =
        ["Marlow", "Vesna", "Ildikó", "Brandt", "Νίκος", "Зоя", "Okafor", "재원 🔥👩‍🚀", "Łucja", "さくら", "王小明", "سارة", "a_very_long_name_that_nobody_reads"];

    public static TimeSpan Delay { get; } = TimeSpan.FromSeconds(0.5);

    /// <summary>From now on requests fail.</summary>
    public bool IsBroken { get; set; }

    /// <summary>
    /// Index 4 gives the uid 1004, the name of the fifth entry with a 4 behind it, and an empty
    /// fourth argument, as do 9 and 14. From index 13 on the names start over, told apart by the
    /// number.
    /// </summary>
    public static VornPlayer Make(int index) => new($"{index}", $"{1000 + index}", $"{Names[index % Names.Length]} {index}", index % 5 == 4 ? "" : $"{index}", null);

    public static VornPlayer[] Make(int first, int count) => [.. Enumerable.Range(first, count).Select(i => Make(i))];

    public void LoadPage(int page, int pageSize, Action<VornPlayer[]> loaded, Action<Exception> failed)
    {
        Answer().Forget();

        async Task Answer()
        {
            VornPlayer[] people;
            try
            {
                people = await LoadPage(page, pageSize);
            }
            catch (IOException e)
            {
                failed(e);
                return;
            }

            // Called outside the try, so an IOException thrown by the receiver is not reported as
            // a failed load.
            loaded(people);
        }
    }

    /// <summary>
    /// Answers at once and also while IsBroken is set; only pages fail.
    /// </summary>
    public void RequestCount(Action<int> counted, Action<Exception> failed) => counted(count);

    public Task<int> LoadCount() => Task.FromResult(count);

    public async Task<VornPlayer[]> LoadPage(int page, int pageSize)
    {
        // Read before the wait, so a request under way keeps the outcome it started with.
        bool fails = IsBroken;
        await Task.Delay(Delay, World.Current.Clock);
        // The last page is short and those behind it are empty. Of 50 players in pages of 20, page
        // 2 gets 50 - 40 = 10, and page 3 gets -10, clamped to 0.
        return fails ? throw new IOException("The line is dead.") : Make(page * pageSize, Math.Clamp(count - (page * pageSize), 0, pageSize));
    }

    /// <summary>Paints a face for every player, and delivers a damaged file for some.</summary>
    public static async Task<byte[]> LoadAvatar(string id)
    {
        await Task.Delay(Delay, World.Current.Clock);
        int number = int.Parse(id, System.Globalization.CultureInfo.InvariantCulture);
        // Numbers 6, 13, 20 and so on get three bytes in place of a PNG.
        return number % 7 == 6 ? [1, 2, 3] : Paint(number, 64).ToPng();
    }

    public static Picture Paint(int number, int size)
    {
        Color[] grounds = [Colors.Ct.Deep, Colors.Tr.Deep, Color.Hex(0x4F6B3C), Color.Hex(0x6C4E86), Color.Hex(0x9A7A2E)];
        var picture = new Picture(size, size);
        for (int i = 0; i < size * size; i++)
        {
            float x = (i % size / (float)size) - 0.5f, y = i / size / (float)size;
            // Two circles make the face, with y running down from 0 to 1: a head of radius 0.2
            // around 0.4, and shoulders of radius 0.4 around 1.08. That centre lies below the
            // picture, so only the top of the circle shows, from 0.68 on.
            bool isFace = (x * x) + ((y - 0.4f) * (y - 0.4f)) < 0.04f || (x * x) + ((y - 1.08f) * (y - 1.08f)) < 0.16f;
            Color color = isFace ? Colors.Text : grounds[number % grounds.Length];
            (picture.Pixels[i * 4], picture.Pixels[(i * 4) + 1], picture.Pixels[(i * 4) + 2], picture.Pixels[(i * 4) + 3]) = (color.R, color.G, color.B, 255);
        }

        return picture;
    }
}
