namespace Fernhallow.Tests;

/// <summary>Every data asset and every animation can be read.</summary>
public sealed class EveryFileLoads : IContentCheck
{
    public IEnumerable<string> Faults()
    {
        var data = Path.Combine(GameContent.Folder, "data");
        foreach (var file in Directory.GetFiles(data, "*.json", SearchOption.AllDirectories))
        {
            if (Resources.Load<DataAsset>(Path.ChangeExtension(Path.GetRelativePath(data, file), null).Replace('\\', '/')) == null)
                yield return $"{SourceFile.Of(file)}: it can't be loaded";
        }
        foreach (var file in Directory.GetFiles(Path.Combine(GameContent.Folder, "animations")))
        {
            string? fault = null;
            try
            {
                AnimationMachine.Parse(File.ReadAllText(file), SourceFile.Of(file));
            }
            catch (FormatException problem)
            {
                fault = problem.Message;
            }
            if (fault != null) yield return fault;
        }
    }
}
