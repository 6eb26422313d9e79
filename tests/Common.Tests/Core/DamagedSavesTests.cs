namespace Fernhallow.Tests;

public class DamagedSavesTests
{
    [Fact]
    public void Whatever_happens_to_a_save_the_village_opens_with_all_that_could_be_read()
    {
        var sound = DamagedSaves.Prepare();
        Assert.Empty(Enumerable.Range(1, 40).Select(seed => DamagedSaves.Try(sound, seed)).OfType<string>());
        Directory.Delete(sound, recursive: true);
    }
}
