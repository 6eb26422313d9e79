namespace Fernhallow.Engine.Tests;

/// <summary>Replaces the first scene of the game until it is disposed, and has a folder for the files of the test.</summary>
internal sealed class TemporaryFirstScene : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly string _first = Scenes.IsKnown(0) ? Scenes.NameOf(0) : "";
    private readonly string _folder = Directory.CreateTempSubdirectory("scene").FullName;

    internal TemporaryFirstScene(params IReadOnlyList<Func<SceneObject>> parts)
    {
        Scenes.Register("StartingScene", parts);
        Scenes.SetStartScene("StartingScene");
    }

    internal IReadOnlyList<LogLine> Lines => _game.Lines;

    internal void Expect(string partOfError) => _game.Expect(partOfError);

    internal string Path(string name) => System.IO.Path.Combine(_folder, name);

    internal string Write(string name, params string[] lines)
    {
        File.WriteAllLines(Path(name), lines);
        return Path(name);
    }

    public void Dispose()
    {
        Scenes.Register("StartingScene"); // the name stays registered in this process, but the scene is empty
        if (_first != "") Scenes.SetStartScene(_first);
        Directory.Delete(_folder, recursive: true);
        _game.Dispose();
    }
}
