using System.Diagnostics;
using System.Globalization;
using SkiaSharp;

namespace Fernhallow.Bench;

/// <summary>
/// The village, played by itself twice as fast as real, until it is killed. Now and then it counts up a saved number and
/// tells so: <see cref="KillFigure"/> compares that with what the next start finds. Beside that it does what has other files written.
/// </summary>
internal static class KilledGame
{
    internal const string Argument = "--play-until-killed";

    private const int Speed = 2;
    private const string Counted = "Quests:TotalQuestsFinished";

    /// <summary>Seconds in which the game went on. While a busy machine lets it stand still, there is nothing that could be lost.</summary>
    private static volatile float _played;

    /// <param name="busyWith">One of the kinds of <see cref="WriteWatch"/>.</param>
    internal static void Play(string folder, string busyWith)
    {
        Log.Output = null;
        Time.Device = new FastClock();
        App.PersistentFolder = folder;
        NumberText.UseCulture();
        Preferences.Open(folder);
        GameSetup.Register();
        PlayGames.Confirm = static () => true;
        Preferences.Set("HasShownGDPR", 1);
        Preferences.Set("PlayerAge", 30); // accounts are for adults
        AdConsent.Answer(agrees: false);
        SaveManager.Initialize();
        if (SaveManager.LoadedEmpty) NewGame.SkipTutorial(); // a first play that is broken off begins anew
        Loop.Start();
        var last = Stopwatch.GetTimestamp();
        // Before it stands, nobody can do anything that would be lost.
        while (Scenes.Active?.Name != MainGame.Name || !FernhallowGameManager.Instance.FinishedLoading) Pass();

        var count = SaveManager.GetPersistentVariable(Counted, 0);
        _played = 0;
        Tell("found", count);
        FirebaseManager.AuthOnSignIn += static () => Tell("account:" + FirebaseManager.firebaseUser?.UserId, 0);
        CloudManager.OnUploadSuccess += static () => Tell("sender:" + PlayGames.LocalUser.Id, 0);
        foreach (var variable in SaveManager.SaveScritableFile.Variables) variable.ChangeVariableEvent += () => Tell("changed", count);
        var busy = Begin(busyWith);
        for (var (nextWrite, nextDeed) = (0f, 0f); ;)
        {
            Pass();
            if (_played >= nextDeed)
            {
                busy();
                nextDeed = _played + 0.5f;
            }
            if (_played < nextWrite)
            {
                Tell("at", count);
                continue;
            }
            SaveManager.SetPersistentVariable(Counted, ++count);
            Tell("wrote", count);
            // Sometimes quiet, and sometimes busy for longer than the save may wait.
            nextWrite = _played + (count % 60 is 0 or 8 or 16 or 24 ? 6 : 0.4f);
        }

        void Pass()
        {
#pragma warning disable RS0030 // it plays in real time, as if there were a screen to wait for
            Thread.Sleep(8);
#pragma warning restore RS0030
            var passed = (float)Stopwatch.GetElapsedTime(last).TotalSeconds * Speed;
            last = Stopwatch.GetTimestamp();
            _played += MathF.Min(passed, Time.LongestDelta);
            Loop.Frame(MathF.Min(passed, Time.LongestDelta));
            Loop.SkipDrawing();
        }
    }

    /// <returns>What the player does twice a second.</returns>
    private static Action Begin(string busyWith)
    {
        switch (busyWith)
        {
            case WriteWatch.Pictures:
                var picture = MakePicture();
                return () => PhotoAlbum.Keep(picture);
            case WriteWatch.Villages:
                return static () =>
                {
                    if (FirebaseManager.IsLoggedIn()) CloudManager.Instance.UploadLocalSave();
                    else SignIn();
                };
            case WriteWatch.Card or WriteWatch.Token or WriteWatch.Accounts:
                return static () =>
                {
                    if (FirebaseManager.IsLoggedIn()) FirebaseManager.Instance.SignOut();
                    else SignIn();
                };
            default:
                return static () => { };
        }
    }

    private static void SignIn()
    {
        ZeltAuthenticationManager.Instance.GoogleAuthenticationManager.SignInWithGoogle("", null);
        Tell("card:" + PlayGames.LocalUser.Id, 0);
    }

    /// <summary>As large as a photo of the village.</summary>
    private static Texture MakePicture()
    {
        var pixels = new SKBitmap(1280, 720);
        new Random(1).NextBytes(pixels.GetPixelSpan());
        return new Texture(pixels.Width, pixels.Height) { Image = SKImage.FromBitmap(pixels) };
    }

    private static void Tell(string what, int count) =>
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{what} {count} {_played:0.000}"));

    private sealed class FastClock : TimeProvider
    {
        private readonly DateTimeOffset _start = System.GetUtcNow();
        private readonly long _began = System.GetTimestamp();

        public override DateTimeOffset GetUtcNow() => _start + System.GetElapsedTime(_began) * Speed;

        public override long GetTimestamp() => System.GetTimestamp() * Speed;

        public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period) =>
            new FastTimer(System.CreateTimer(callback, state, Fast(dueTime), Fast(period)));
    }

    private sealed class FastTimer(ITimer timer) : ITimer
    {
        public bool Change(TimeSpan dueTime, TimeSpan period) => timer.Change(Fast(dueTime), Fast(period));

        public void Dispose() => timer.Dispose();

        public ValueTask DisposeAsync() => timer.DisposeAsync();
    }

    private static TimeSpan Fast(TimeSpan wait) => wait == Timeout.InfiniteTimeSpan ? wait : wait / Speed;
}
