/*
 * Reads the data files that the services start with into one immutable record and checks that they
 * fit together. Load reads them, runs FindProblems on the result and throws the first problem, so
 * its caller gets only seeds in which FindProblems found nothing. Check first gathers the problems
 * within single files and compares the files with each other only when there are none. The
 * comparing needs a finished instance, because most rules look from one file into another, mainly
 * into the catalogue. FindExchange answers from the loaded seeds and also makes up the exchanges
 * that open cases and boxes.
 */
using Quorvane.Data;
using Quorvane.Vorn;
using Quorvane.Zandrove.Profile;

namespace Quorvane.Backend;

/// <summary>What the services start with, out of the files in <c>assets/data/backend</c>.</summary>
public sealed record SeedData(
    AccountsData Accounts, Catalogue Catalogue, RewardsData Rewards, MatchesData Matches, ProfileSettings Profile,
    StatisticsData Statistics, SettingsData Settings, MarketData Market)
{
    /// <summary>
    /// Relative to the asset folder. Pictures are looked up under it too, so their names in the
    /// files are relative to it.
    /// </summary>
    public const string Folder = "data/backend";

    /// <summary>Under this name an exchange opens a case or box.</summary>
    public static string OpeningOf(int definitionId) => $"open_{definitionId}";

    /// <exception cref="AssetException">Something is wrong in one of the files; the message says where, and what to do.</exception>
    public static SeedData Load()
    {
        SeedData seeds = Read();
        // FindProblems builds its whole list before the first entry is taken, so every rule has
        // run by then, though only one problem is reported.
        return seeds.FindProblems().FirstOrDefault() is { } problem ? throw new AssetException(problem) : seeds;
    }

    /// <summary>Everything that is wrong with the files, one line each.</summary>
    [DataCheck(Folder)]
    public static IEnumerable<string> Check()
    {
        string[] problems =
        [
            .. DataFile.ProblemsOf<AccountsData>(PathOf<AccountsData>()),
            .. DataFile.ProblemsOf<CatalogueData>(PathOf<CatalogueData>()),
            .. DataFile.ProblemsOf<RewardsData>(PathOf<RewardsData>()),
            .. DataFile.ProblemsOf<MatchesData>(PathOf<MatchesData>()),
            .. DataFile.ProblemsOf<StatisticsData>(PathOf<StatisticsData>()),
            .. DataFile.ProblemsOf<SettingsData>(PathOf<SettingsData>()),
            .. DataFile.ProblemsOf<MarketData>(PathOf<MarketData>()),
        ];
        // Rules across files make sense only once each file is sound by itself, so one bad file
        // hides the problems between files until it is mended.
        return problems.Length > 0 ? problems : Read().FindProblems();
    }

    /// <summary>What doesn't fit together, one line each.</summary>
    public IEnumerable<string> FindProblems() =>
    [
        .. AccountProblems(),
        .. Repeated(Catalogue.Items.Select(item => item.Id)).Select(id =>
            $"{FileOf<CatalogueData>()} has item {id} twice; give one of them another id."),
        .. Catalogue.Items.SelectMany(ItemProblems),
        .. Rewards.Exchanges.Concat(Rewards.AdPlacements).Concat(Rewards.PromoCodes).SelectMany(reward => RewardProblems(reward.Key, reward.Value)),
        .. CraftProblems(),
        .. Rewards.Exchanges.GetValueOrDefault(Backend.Rewards.GoldToCoins) is { Costs.Gold: > 0, Amounts.Coins: > 0 } ? Array.Empty<string>()
            : [$"{FileOf<RewardsData>()} needs the exchange \"{Backend.Rewards.GoldToCoins}\", which costs gold and gives coins: the shop offers it."],
        .. UnknownItemsOf<MatchesData>("reward", Matches.Reward),
        .. UnknownItemsOf<MatchesData>("levelReward", Matches.LevelReward),
        .. Repeated(Statistics.All.Select(statistic => statistic.Name)).Select(name =>
            $"{FileOf<StatisticsData>()} defines \"{name}\" twice; rename one of them."),
        .. Statistics.All.Where(statistic => statistic is { Kind: StatisticKind.Average, Window: <= 0 }).Select(statistic =>
            $"{FileOf<StatisticsData>()}: the average \"{statistic.Name}\" has no window; say how long a sample must be to replace everything before it."),
        .. Version.TryParse(Settings.OldestGame, out _) ? Array.Empty<string>()
            : [$"{FileOf<SettingsData>()}: oldestGame is \"{Settings.OldestGame}\"; write a version such as \"0.1.0\"."],
        .. Settings.Advertisement is { } advertisement ? AdvertisementProblems(advertisement) : [],
        .. Repeated(Settings.GameServers.Select(server => server.Id)).Select(id =>
            $"{FileOf<SettingsData>()} has the game server \"{id}\" twice; rename one of them."),
        .. Repeated(Market.Offers.Select(offers => offers.Item)).Select(id => $"{FileOf<MarketData>()} has item {id} twice; put its offers together."),
        .. Market.Offers.SelectMany(OffersProblems),
    ];

    /// <summary>A picture of a new player or a test account.</summary>
    internal static byte[] ReadPicture(string name) => File.ReadAllBytes(AssetFolder.PathOf($"{Folder}/{name}"));

    /// <summary>
    /// An exchange written in the file comes first, so an entry named like an opening replaces the
    /// one made up here. Null means that neither exists.
    /// </summary>
    internal RewardData? FindExchange(string name)
    {
        if (Rewards.Exchanges.GetValueOrDefault(name) is { } exchange)
            return exchange;
        // Names are built from the ids and compared, not parsed: "open_300" finds item 300 if that
        // has odds, while "open_0300" finds nothing. The result takes one such container and draws
        // from the same one.
        ItemData? container = Catalogue.Items.FirstOrDefault(item => item.Odds is not null && OpeningOf(item.Id) == name);
        return container is null ? null : new RewardData { Takes = [container.Id], Draws = container.Id };
    }

    /// <summary>
    /// The name of the type decides the file: MatchesData becomes data/backend/matches.json.
    /// Renaming one of these records therefore means renaming its file.
    /// </summary>
    static string PathOf<T>() => $"{Folder}/{typeof(T).Name.Replace("Data", "", StringComparison.Ordinal).ToLowerInvariant()}.json";

    /// <summary>
    /// Only for messages: the path as somebody who edits the files sees it.
    /// </summary>
    static string FileOf<T>() => $"assets/{PathOf<T>()}";

    /// <summary>
    /// The catalogue keeps the first of several items with one id instead of failing, so
    /// FindProblems can still report the repetition. The profile settings bring their own path, as
    /// they don't follow the naming of PathOf.
    /// </summary>
    static SeedData Read() =>
        new(Read<AccountsData>(), new Catalogue(Read<CatalogueData>()), Read<RewardsData>(), Read<MatchesData>(), DataFile.Read<ProfileSettings>(ProfileSettings.Path),
        Read<StatisticsData>(), Read<SettingsData>(), Read<MarketData>());

    static T Read<T>()
        where T : class => DataFile.Read<T>(PathOf<T>());

    /// <summary>
    /// Each repeated value comes once, however often it occurs: 3, 5, 3, 3 gives just 3. So there
    /// is one message for each value.
    /// </summary>
    static T[] Repeated<T>(IEnumerable<T> values) => [.. values.GroupBy(value => value).Where(same => same.Count() > 1).Select(same => same.Key)];

    IEnumerable<string> AccountProblems()
    {
        string file = FileOf<AccountsData>();
        foreach (string id in Repeated(Accounts.TestAccounts.Select(account => account.Id)))
            yield return $"{file} has two test accounts with the id {id}; give one another.";
        foreach (string token in Repeated(Accounts.TestAccounts.Select(account => account.Token)))
            yield return $"{file} has two test accounts with the token \"{token}\"; give one another.";
        foreach (int item in Accounts.StartingItems.Where(item => Catalogue.Find(item) is null))
            yield return $"{file} gives new players item {item}, which the catalogue lacks; add it there or choose another.";
        foreach (string picture in Accounts.StartingPictures.Where(picture => !File.Exists(AssetFolder.PathOf($"{Folder}/{picture}"))))
            yield return $"{file} gives new players the picture \"{picture}\", which is missing; add it beside the file.";
        // A test account may go without a picture; only a named one must exist.
        foreach (TestAccountData account in Accounts.TestAccounts.Where(account => account.Picture is not null))
        {
            if (!File.Exists(AssetFolder.PathOf($"{Folder}/{account.Picture}")))
                yield return $"{file}: the picture \"{account.Picture}\" of \"{account.Name}\" is missing; add it beside the file.";
        }
    }

    IEnumerable<string> ItemProblems(ItemData item)
    {
        string file = FileOf<CatalogueData>();
        // The id alone decides what is a case or box. Odds must agree with it both ways, because
        // FindExchange goes by the odds and Catalogue.ContentsOf by the id.
        bool isContainer = ItemKinds.IsCaseId(item.Id) || ItemKinds.IsBoxId(item.Id);
        if (isContainer && item.Odds is null)
            yield return $"{file}: the case or box \"{item.Name}\" needs odds.";
        if (!isContainer && item.Odds is not null)
            yield return $"{file}: \"{item.Name}\" is no case or box; remove its odds, or give it an id from 300 to 499.";
        // Cases and boxes find their skins by collection and rarity, so a skin needs both to be
        // drawn as intended.
        if (ItemKinds.IsSkinId(item.Id) && (item.Rarity == ItemRarity.None || item.Collection is null))
            yield return $"{file}: the skin \"{item.Name}\" needs a rarity and a collection.";
        if (item.Odds is null)
            yield break;
        // Catalogue.Draw picks a number below the sum of the shares and subtracts one share after
        // another until it falls below 0. With shares of 0 alone that never happens. An empty list
        // of shares is reported here as well.
        if (item.Odds.Shares.All(share => share.Share == 0))
            yield return $"{file}: all odds of \"{item.Name}\" are 0; give at least one rarity a share.";
        foreach (var (rarity, share) in item.Odds.Shares)
        {
            // Draw picks one of the contents, so a rarity that can come up must have some. A share
            // of 0 can't come up and may stay empty. In a case, any share for a rarity below Rare
            // is reported, because ContentsOf finds nothing there.
            if (share > 0 && Catalogue.ContentsOf(item, rarity).Length == 0)
                yield return $"{file}: \"{item.Name}\" draws {rarity} skins, but holds none; set that share to 0, or add a skin to its collection.";
        }
    }

    IEnumerable<string> AdvertisementProblems(AdvertisementData advertisement)
    {
        string where = $"{FileOf<SettingsData>()}: the advertisement";
        if (!File.Exists(AssetFolder.PathOf($"{Folder}/{advertisement.Picture}")))
            yield return $"{where} lacks its picture \"{advertisement.Picture}\"; add it beside the file.";
        // An address without a scheme isn't absolute and fails in TryCreate; other schemes, such
        // as file, fail in the second half.
        if (!Uri.TryCreate(advertisement.Address, UriKind.Absolute, out Uri? address) || address.Scheme is not ("http" or "https"))
            yield return $"{where} leads to \"{advertisement.Address}\"; write a web address with https:// before it.";
    }

    /// <summary>Ten things of a rarity become a skin of the next one, so there must be some.</summary>
    IEnumerable<string> CraftProblems() =>
        from rarity in Catalogue.Items.Select(item => item.Rarity).Distinct()
        where rarity is > ItemRarity.None and < ItemRarity.Arcane && !Catalogue.Items.Any(item => ItemKinds.IsSkinId(item.Id) && item.Rarity == rarity + 1)
        select $"{FileOf<CatalogueData>()} has {rarity} things, but no {rarity + 1} skin that could be crafted from them; add one.";

    IEnumerable<string> OffersProblems(SeedOffersData offers)
    {
        string where = $"{FileOf<MarketData>()}: item {offers.Item}";
        if (Catalogue.Find(offers.Item) is null || !Backend.Market.IsTraded(offers.Item))
            yield return $"{where} can't be traded; choose one of the catalogue that is no case or box.";
        // What a buyer pays matters only if somebody wants the item; with 0 wanted, that price
        // isn't checked.
        IEnumerable<decimal> prices = offers.Wanted == 0 ? offers.Prices : offers.Prices.Append(offers.Pays);
        foreach (decimal price in prices.Where(price => !Market.Limits.IsPrice(price)))
            yield return $"{where} has the price {price}, which nobody can ask for; keep to the limits above, and to two decimals.";
        if (offers.Wanted > Market.MostWanted)
            yield return $"{where} is wanted {offers.Wanted} times; {Market.MostWanted} is the most.";
        // Equal prices meet as well: on sale for 1.50 and wanted for 1.50 is reported, wanted for
        // 1.49 is not.
        if (offers.Wanted > 0 && offers.Prices.Any(price => price <= offers.Pays))
            yield return $"{where} is on sale for no more than somebody pays, so both would be gone at once; let \"pays\" be less.";
    }

    /// <summary>
    /// The type parameter only chooses which file the message names. Both what is given and what is
    /// taken must be in the catalogue.
    /// </summary>
    IEnumerable<string> UnknownItemsOf<T>(string name, RewardData reward) => reward.Items.Concat(reward.Takes)
        .Where(item => Catalogue.Find(item) is null)
        .Select(item => $"{FileOf<T>()}: \"{name}\" speaks of item {item}, which the catalogue lacks; add it there or choose another.");

    IEnumerable<string> RewardProblems(string name, RewardData reward)
    {
        string file = FileOf<RewardsData>();
        foreach (string problem in UnknownItemsOf<RewardsData>(name, reward))
            yield return problem;
        // An id that the catalogue lacks ends up here too, since nothing found has no odds either.
        if (reward.Draws is { } draws && Catalogue.Find(draws)?.Odds is null)
            yield return $"{file}: \"{name}\" draws from {draws}, which is no case or box.";
        // Either 0, which asks for nothing, or exactly the experience of the last level. That
        // number comes from the profile settings, so changing the levels there can make a reward
        // wrong here.
        if (reward.Experience > 0 && reward.Experience != Profile.XpOfMaxLevel)
            yield return $"{file}: \"{name}\" asks for experience {reward.Experience}; write {Profile.XpOfMaxLevel}, with which the last level is reached.";
        // Assists don't count as a price, because the player keeps them: a reward that asks only
        // for 50 assists is still free and needs a limit. Experience counts, as it starts over
        // from 0.
        bool isFree = reward.Takes.Count == 0 && reward.Costs is null && reward.Experience == 0;
        // One of the two limits is enough: a free reward with times 1 passes, and so does one with
        // only a pause between.
        if (isFree && reward.Times == 0 && reward.SecondsBetween == 0)
            yield return $"{file}: players could take \"{name}\" again and again; give it times or secondsBetween.";
    }
}
