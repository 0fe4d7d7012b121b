using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>
/// Keeps the player from acting while a request runs. <c>RunWithProgress</c> never fails: it tells the player what went wrong,
/// and gives an empty result. The others pass the failure on. Main thread only.
/// </summary>
public static class UiTaskRunner
{
    public static Task RunWithProgress(Task task) => RunWithProgress(WithResult(task));

    public static Task RunWithProgress(IEnumerator<Wait> routine) => RunWithProgress(WithResult(routine));

    public static async Task<T?> RunWithProgress<T>(Task<T> task)
    {
        Dialog busy = ShowBusy();
        try
        {
            return await task;
        }
        catch (Exception e)
        {
            ServiceErrorPresenter.Show(e);
            return default;
        }
        finally
        {
            busy.Hide();
        }
    }

    public static Task<T> ShowProgressWhile<T>(Task<T> task) => ShowWhile(ShowBusy(), task);

    public static Task ShowWhile(View view, Task task) => ShowWhile(view, WithResult(task));

    /// <summary>A routine without a busy box that nobody waits for. The log gets its failure.</summary>
    public static void RunDetached(IEnumerator<Wait> routine) => _ = CoroutineAwaiter.AwaitRoutine(routine);

    public static IEnumerator<Wait> NextFrame()
    {
        yield return Wait.Frame;
    }

    static async Task<T> ShowWhile<T>(View view, Task<T> task)
    {
        view.Show();
        try
        {
            return await task;
        }
        finally
        {
            if (view.Exists())
                view.Hide();
        }
    }

    // The screen behind stays clear: most requests are answered before anybody has read a word. A request may already have asked the
    // player something, who must be able to answer: the busy box lies below all other dialogs.
    static Dialog ShowBusy()
    {
        Dialog dialog = Dialogs.Create(LocalizedTerms.Errors.Busy, LocalizedTerms.Common.PleaseWait);
        dialog.Owner.SiblingIndex = 0;
        dialog.SetBackgroundVisible(false);
        dialog.Show();
        return dialog;
    }

    static async Task<bool> WithResult(Task task)
    {
        await task;
        return true;
    }

    static async Task<bool> WithResult(IEnumerator<Wait> routine)
    {
        await CoroutineAwaiter.AwaitRoutine(routine);
        return true;
    }
}
