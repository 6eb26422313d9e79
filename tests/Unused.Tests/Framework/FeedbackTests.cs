namespace Fernhallow.Tests;

public sealed class FeedbackTests
{
    [Fact]
    public void A_named_number_reaches_all_that_share_it_and_nothing_happens_without_a_target_or_a_name()
    {
        var shared = new SpriteParameters();
        new DovrinMatFloatController { material = shared, floatName = SpriteParameters.Wave }.DovrinMatSetFloatValue(0.4f);
        new DovrinMatFloatController { material = shared }.DovrinMatSetFloatValue(0.9f);
        new DovrinMatFloatController { floatName = SpriteParameters.Wave }.DovrinMatSetFloatValue(0.9f);
        Assert.Equal(0.4f, Assert.Single(shared).Value);
    }
}
