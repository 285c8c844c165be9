/*
 * Writes samples to disk as plain 16-bit WAV or as compressed Ogg Vorbis. Both writers open the
 * file through create, which also makes the folders, and end with finish, the one place where a
 * failed opening or writing is noticed. For Vorbis, a VorbisStream writes its headers when it is
 * made, then takes the samples in pieces, and needs an empty write at the end before the file is
 * finished.
 */
#include "SoundFiles.h"

#include <vorbis/vorbisenc.h>

#include <cmath>
#include <cstdint>
#include <fstream>
#include <stdexcept>
#include <string>

#include "Instruments.h"

namespace {

constexpr float kQuality = 0.4f;  // of 1

std::ofstream create(const std::filesystem::path& path) {
    std::filesystem::create_directories(path.parent_path());
    return std::ofstream(path, std::ios::binary);
}

void finish(std::ofstream& file, const std::filesystem::path& path) {
    // A stream that failed earlier stays failed, so this one test covers the opening and all
    // writes.
    if (!file.flush()) throw std::runtime_error("could not write " + path.string());
}

// Vorbis packets on their way into a file.
class VorbisStream {
public:
    explicit VorbisStream(std::ofstream& file) : file_(file) {
        vorbis_info_init(&info_);
        if (vorbis_encode_init_vbr(&info_, 1, kRate, kQuality) != 0)
            throw std::runtime_error("there is no Vorbis encoder for these sounds");
        vorbis_comment_init(&comment_);
        vorbis_analysis_init(&coder_, &info_);
        vorbis_block_init(&coder_, &block_);
        ogg_stream_init(&stream_, 1);  // always the same number: the same score, the same file
        ogg_packet packets[3];
        vorbis_analysis_headerout(&coder_, &comment_, &packets[0], &packets[1], &packets[2]);
        for (ogg_packet& packet : packets) ogg_stream_packetin(&stream_, &packet);
        // Flushing puts the headers on pages of their own, as the format wants the sound to begin
        // on a fresh page.
        writePages(ogg_stream_flush);
    }

    ~VorbisStream() {
        // Taken down in the reverse order of setting up, since the block refers to the coder and
        // the coder to the info.
        ogg_stream_clear(&stream_);
        vorbis_block_clear(&block_);
        vorbis_dsp_clear(&coder_);
        vorbis_comment_clear(&comment_);
        vorbis_info_clear(&info_);
    }

    void write(const double* samples, std::size_t count) {  // none: the end
        float** buffer = vorbis_analysis_buffer(&coder_, static_cast<int>(count));
        for (std::size_t i = 0; i < count; ++i) buffer[0][i] = static_cast<float>(samples[i]);
        // A count of 0 tells the encoder that the sound is over, and it then gives out what it
        // still holds back.
        vorbis_analysis_wrote(&coder_, static_cast<int>(count));
        ogg_packet packet;
        // The encoder gathers samples until a block is full, so one write may yield no packets or
        // several.
        while (vorbis_analysis_blockout(&coder_, &block_) == 1) {
            vorbis_analysis(&block_, nullptr);
            vorbis_bitrate_addblock(&block_);
            while (vorbis_bitrate_flushpacket(&coder_, &packet) == 1) {
                ogg_stream_packetin(&stream_, &packet);
                writePages(ogg_stream_pageout);
            }
        }
    }

private:
    // The caller picks how pages come out: flush forces out what is waiting, pageout waits for a
    // full page or the end of the stream.
    void writePages(int (*next)(ogg_stream_state*, ogg_page*)) {
        ogg_page page;
        while (next(&stream_, &page) != 0) {
            file_.write(reinterpret_cast<const char*>(page.header), page.header_len);
            file_.write(reinterpret_cast<const char*>(page.body), page.body_len);
        }
    }

    std::ofstream& file_;
    // These states hold pointers to each other, so the object must stay where it was made.
    vorbis_info info_{};
    vorbis_comment comment_{};
    vorbis_dsp_state coder_{};
    vorbis_block block_{};
    ogg_stream_state stream_{};
};

}  // namespace

void writeWave(const std::filesystem::path& path, const std::vector<double>& samples) {
    std::ofstream file = create(path);
    // Lowest byte first, whatever the machine's own order: 22050 in four bytes is 22 56 00 00 in
    // hexadecimal.
    const auto number = [&file](std::size_t value, int size) {
        for (int i = 0; i < size; ++i) file.put(static_cast<char>(value >> (8 * i)));
    };
    const std::size_t bytes = samples.size() * 2;
    // The size leaves out the first 8 bytes: 4 for "WAVE", 24 for the format and 8 for the head of
    // the data make 36.
    file << "RIFF", number(36 + bytes, 4), file << "WAVEfmt ", number(16, 4);
    number(1, 2), number(1, 2), number(kRate, 4), number(kRate * 2, 4), number(2, 2), number(16, 2);
    file << "data", number(bytes, 4);
    // Going through 16 unsigned bits keeps the pattern of negative numbers: -0.5 becomes -16384
    // and is stored as C000.
    for (const double sample : samples)
        number(static_cast<uint16_t>(std::lround(sample * 32767)), 2);
    finish(file, path);
}

void writeVorbis(const std::filesystem::path& path, const std::vector<double>& samples) {
    std::ofstream file = create(path);
    VorbisStream stream(file);
    constexpr std::size_t kPiece = 4096;
    // 10000 samples go in as 4096, 4096 and 1808. With none the loop is skipped, and the end is
    // still written.
    for (std::size_t at = 0; at < samples.size(); at += kPiece)
        stream.write(&samples[at], std::min(kPiece, samples.size() - at));
    stream.write(nullptr, 0);
    finish(file, path);
}
