using System.Diagnostics;
using System.Globalization;
using SkiaSharp;

namespace Fernhallow.Bench;

/// <summary>
/// The game in the child process that <see cref="KillBenchmark"/> kills. It runs at twice the normal speed. Now and then it increases a
/// saved number and prints it, so that the benchmark can compare it with the number after the next start. Meanwhile the game also writes
/// other files, such as photos.
/// </summary>
internal static class KilledGame
{
    internal const string ChildArgument = "--play-until-killed";

    private const int Speed = 2;
    private const string Counted = "Quests:TotalQuestsFinished";

    /// <summary>
    /// Seconds that the game has played. Delays on a busy computer don't count, because the game changes nothing in that time.
    /// </summary>
    private static volatile float _playedSeconds;

    /// <param name="busyWith">Kind of files that the game writes meanwhile. One of the constants of <see cref="WriteWatch"/>.</param>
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
        if (SaveManager.LoadedEmpty) NewGame.SkipTutorial(); // an unfinished main tutorial would start again each time
        Loop.Start();
        var last = Stopwatch.GetTimestamp();
        // Before the village is loaded, there is no progress that could be lost.
        while (Scenes.Active?.Name != MainGame.Name || !FernhallowGameManager.Instance.FinishedLoading) Pass();

        var count = SaveManager.GetPersistentVariable(Counted, 0);
        _playedSeconds = 0;
        WriteCount("found", count);
        FirebaseManager.AuthOnSignIn += static () => WriteCount("account:" + FirebaseManager.firebaseUser?.UserId, 0);
        CloudManager.OnUploadSuccess += static () => WriteCount("sender:" + PlayGames.LocalUser.Id, 0);
        foreach (var variable in SaveManager.SaveScritableFile.Variables) variable.ChangeVariableEvent += () =>
            WriteCount("changed", count);
        var busy = Begin(busyWith);
        for (var (nextWrite, nextAction) = (0f, 0f); ;)
        {
            Pass();
            if (_playedSeconds >= nextAction)
            {
                busy();
                nextAction = _playedSeconds + 0.5f;
            }
            if (_playedSeconds < nextWrite)
            {
                WriteCount("at", count);
                continue;
            }
            SaveManager.SetPersistentVariable(Counted, ++count);
            WriteCount("wrote", count);
            // Most changes follow each other so quickly that the game delays saving as long as it can. After some changes there is a pause,
            // in which the game saves.
            nextWrite = _playedSeconds + (count % 60 is 0 or 8 or 16 or 24 ? 6 : 0.4f);
        }

        void Pass()
        {
#pragma warning disable RS0030 // a real pause between two frames, like that of a screen with 60 Hz or more
            Thread.Sleep(8);
#pragma warning restore RS0030
            var passed = (float)Stopwatch.GetElapsedTime(last).TotalSeconds * Speed;
            last = Stopwatch.GetTimestamp();
            _playedSeconds += MathF.Min(passed, Time.MaxDelta);
            Loop.Frame(MathF.Min(passed, Time.MaxDelta));
            Loop.SkipDrawing();
        }
    }

    /// <returns>The action that writes the files. It is called twice a second.</returns>
    private static Action Begin(string busyWith)
    {
        switch (busyWith)
        {
            case WriteWatch.Photos:
                var picture = CreatePhoto();
                return () => PhotoAlbum.Save(picture);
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
        WriteCount("card:" + PlayGames.LocalUser.Id, 0);
    }

    /// <summary>A photo as large as those of the village.</summary>
    private static Texture CreatePhoto()
    {
        var pixels = new SKBitmap(1280, 720);
        new Random(1).NextBytes(pixels.GetPixelSpan());
        return new Texture(pixels.Width, pixels.Height) { Image = SKImage.FromBitmap(pixels) };
    }

    private static void WriteCount(string what, int count) =>
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{what} {count} {_playedSeconds:0.000}"));

    private sealed class FastClock : TimeProvider
    {
        private readonly DateTimeOffset _start = System.GetUtcNow();
        private readonly long _began = System.GetTimestamp();

        public override DateTimeOffset GetUtcNow() => _start + System.GetElapsedTime(_began) * Speed;

        public override long GetTimestamp() => System.GetTimestamp() * Speed;

        public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period) =>
            new FastTimer(System.CreateTimer(callback, state, ScaleTime(dueTime), ScaleTime(period)));
    }

    private sealed class FastTimer(ITimer timer) : ITimer
    {
        public bool Change(TimeSpan dueTime, TimeSpan period) => timer.Change(ScaleTime(dueTime), ScaleTime(period));

        public void Dispose() => timer.Dispose();

        public ValueTask DisposeAsync() => timer.DisposeAsync();
    }

    private static TimeSpan ScaleTime(TimeSpan wait) => wait == Timeout.InfiniteTimeSpan ? wait : wait / Speed;
}
